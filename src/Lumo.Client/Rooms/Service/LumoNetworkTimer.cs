using Lumo.App.Command;

namespace Lumo.App.Produce;

/// <summary>A countdown that ends for all players at the same moment. Who leads the room starts it.</summary>
public sealed class LumoNetworkTimer : Component
{
    AsyncTimerData? _timeData;
    bool _listens;

    public event Action? onTimerStart, onTimerExpired;

    /// <summary>Once a frame: seconds left, and of how many.</summary>
    public event Action<float, float>? onTimerUpdate;

    public string timerKey { get; private set; } = "";

    public float totalTime { get; private set; }

    public bool isTimerRunning { get; private set; }

    static LumoNetworkManager Network => LumoNetworkManager.Instance;

    public void InitTimer(string key, float seconds)
    {
        (timerKey, totalTime, _timeData, isTimerRunning, _listens) = (key, seconds, null, false, true);
        (onTimerStart, onTimerExpired, onTimerUpdate) = (null, null, null);
    }

    /// <summary>Again after its end.</summary>
    public void StartTimer()
    {
        _listens = true;
        if (Network.IsMasterClient) Say(Operation.start);
    }

    /// <summary>For everybody.</summary>
    public void EndTimer() => Say(Operation.end);

    /// <summary>Only here.</summary>
    public void StopTimer() => isTimerRunning = false;

    /// <summary>-1 before the start.</summary>
    public float TimeRemaining() => _timeData == null ? -1
        : totalTime - Math.Abs((long)Network.RoomService.Milliseconds - _timeData.timeStamp) / 1000f;

    protected override void OnCreated() => Network.onRoomPropertiesUpdate += OnRoomPropertiesUpdate;

    protected override void OnDestroyed() =>
        LumoNetworkManager.Instance.OrNull()?.onRoomPropertiesUpdate -= OnRoomPropertiesUpdate;

    protected override void OnFrame()
    {
        if (!isTimerRunning) return;
        var left = TimeRemaining();
        onTimerUpdate?.Invoke(Math.Max(left, 0), totalTime);
        if (left <= 0) Expire();
    }

    void Say(Operation operation) => Network.UpdateRoomProperty(JsonText.Write(
        new AsyncTimerData { key = timerKey, timeStamp = Network.RoomService.Milliseconds, operation = operation }), timerKey);

    void OnRoomPropertiesUpdate(string key, object value)
    {
        if (!_listens || key != timerKey || !Argument.Json($"{value}", out AsyncTimerData? record)) return;
        if (record.operation == Operation.end)
        {
            Expire();
            return;
        }

        (_timeData, isTimerRunning) = (record, true);
        onTimerStart?.Invoke();
    }

    void Expire()
    {
        if (!_listens) return;
        _listens = isTimerRunning = false;
        onTimerExpired?.Invoke();
    }

    enum Operation { start, end }

    sealed class AsyncTimerData
    {
        public string key = "";
        public int timeStamp;
        public Operation operation;
    }
}
