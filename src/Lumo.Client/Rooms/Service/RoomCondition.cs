using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo.App.Produce;

public enum ConditionType
{
    /// <summary>Something that the room says of itself.</summary>
    Default,

    /// <summary>All players whose avatars are loaded say yes.</summary>
    MultiFinish,

    /// <summary>All players say yes.</summary>
    FriendsFinish,

    /// <summary>Something that everybody is asked to do.</summary>
    Notice
}

/// <summary>What a condition has heard.</summary>
/// <param name="userId">0 for the room itself.</param>
/// <param name="data">As it was sent.</param>
public sealed record RoomConditionData(long userId, object? data);

/// <summary>
/// A thing that the players of a room wait for together. It hands on every value that it hears, and starts the
/// conditions that follow it when it is met.
/// </summary>
public class RoomCondition
{
    readonly List<Func<RoomConditionData, Task>> _finishCallback = [];
    readonly List<Action> _startCallback = [];
    RoomConditionData? _conditionData;

    public bool IsFinish { get; protected set; }

    /// <summary>Started when this one is met.</summary>
    protected List<RoomCondition> NextConditions { get; } = [];

    public static RoomCondition Make(ConditionType type) => type switch
    {
        ConditionType.Default => new(),
        ConditionType.Notice => new RoomCondition_Notice(),
        _ => new PlayersCondition(type)
    };

    /// <param name="start">Runs when the condition before this one is met.</param>
    public void InitCondition(Action? start)
    {
        if (start != null) Put(_startCallback, start);
    }

    public void Follow(RoomCondition earlier)
    {
        if (!earlier.NextConditions.Contains(this)) earlier.NextConditions.Add(this);
    }

    /// <summary>A listener that is there already is moved.</summary>
    public void AddListener(Func<RoomConditionData, Task> finishCallback, bool toHead = false) =>
        Put(_finishCallback, finishCallback, toHead);

    public void AddListener(Action start, Func<RoomConditionData, Task> finishCallback)
    {
        Put(_startCallback, start);
        Put(_finishCallback, finishCallback);
    }

    public void RemoveListener(Func<RoomConditionData, Task> finishCallback) => _finishCallback.Remove(finishCallback);

    /// <summary>Those who hear of its start stay.</summary>
    public void RemoveAllListener() => _finishCallback.Clear();

    /// <summary>Of the room. A value that it has already is no news.</summary>
    public virtual void SetValue(object? value)
    {
        var heard = new RoomConditionData(0, value);
        if (heard == _conditionData) return;
        _conditionData = heard;
        Tell(heard);
    }

    /// <summary>Of one player.</summary>
    public virtual void SetValue(long userId, object? value) => Tell(new(userId, value));

    /// <summary>Something in the room has changed, so it may be met now.</summary>
    public virtual void CheckCondition()
    {
    }

    /// <summary>Begins anew: also an old value is news again.</summary>
    public virtual void ResetValue() => Clean();

    public void Clean() => (_conditionData, IsFinish) = (null, false);

    public void StartCondition()
    {
        foreach (var start in _startCallback.ToArray()) start();
        IsFinish = false;
    }

    /// <summary>One after the other, and never while screens change.</summary>
    protected void Tell(RoomConditionData heard) => MessageQueue.Instance.Run(() => TellNow(heard));

    protected async Task TellNow(RoomConditionData heard)
    {
        foreach (var listener in _finishCallback.ToArray()) await listener(heard);
    }

    static void Put<T>(List<T> callbacks, T callback, bool toHead = false)
    {
        callbacks.Remove(callback);
        callbacks.Insert(toHead ? 0 : callbacks.Count, callback);
    }
}

/// <summary>Every player answers for itself.</summary>
sealed class PlayersCondition(ConditionType type) : RoomCondition
{
    readonly Dictionary<long, bool> _conditions = [];

    static LumoNetworkManager Network => LumoNetworkManager.Instance;

    /// <summary>It is for players, not for the room.</summary>
    public override void SetValue(object? value) => EngineLog.Warn("<color=#ff4b31>did not override</color>");

    public override void SetValue(long userId, object? value)
    {
        if (value is not bool answer) return;
        _conditions[userId] = answer;
        IsFinish &= answer;
        base.SetValue(userId, value);
    }

    public override void CheckCondition()
    {
        if (!Network.InServiceRoom || _conditions.Count == 0) return;

        // Nobody waits for those who have left.
        var players = Network.GetAllPlayerUserIdInRoom();
        foreach (var gone in _conditions.Keys.Except(players).ToArray()) _conditions.Remove(gone);
        var yes = _conditions.Values.Count(answer => answer);
        var expected = type == ConditionType.FriendsFinish
            ? players.Count
            : RoomManager.Instance.RoomPlayerLoader.ShouldLoadSuccess;
        if (IsFinish || yes != expected || (type == ConditionType.MultiFinish && yes < 2)) return;
        IsFinish = true;
        foreach (var next in NextConditions) next.StartCondition();
    }

    public override void ResetValue()
    {
        base.ResetValue();
        _conditions.Clear();
    }
}

/// <summary>Has the user's program do something, and tells the room when that is done.</summary>
sealed class RoomCondition_Notice : RoomCondition
{
    static LumoNetworkManager Network => LumoNetworkManager.Instance;

    public override void SetValue(object? value)
    {
        if (value is LumoNetworkAsyncData notice) Obey(notice).Forget();
    }

    /// <summary>What a player says of itself is no notice.</summary>
    public override void SetValue(long userId, object? value)
    {
    }

    async Task Obey(LumoNetworkAsyncData notice)
    {
        StartCondition();
        var result = await Network.RunFromPlayer(notice);
        if (result.resultCode < 1)
        {
            await TellNow(new(0, result.resultData));
            return;
        }

        // The user has left while it was loading.
        if (!RoomManager.Instance.InRoom)
        {
            UIDialogManager.Instance.CloseAssetLoadingDialog();
            await BackgroundChangeControl.Instance.ReturnDefault(true);
            return;
        }

        Network.ReportDone(notice);
        await TellNow(new(0, true));
    }
}
