using Com.Orvin.Protobuf.Common;
using Lumo.AssetBundles;

namespace Lumo.App;

/// <summary>
/// Finds a dead link. It asks after every interval without an answer, so a healthy server hears from it every 20
/// seconds, and a silent one is given up after 40. Once the server has hung up it asks every second, as only writing
/// shows that a link is dead.
/// </summary>
[RequireCommand(typeof(HeartBeatCommand))]
public class HeartBeatModule() : NetWorkModule(LumoNotification.SEND_HEARTBEAT)
{
    const int heartBeatTimeoutLimit = 3;
    const float heartBeatInterval = 10, HurriedInterval = 1;
    const string UnknownToServer = "904";

    CancellationTokenSource? _running;
    int _heartBeatTimeoutCount;

    public bool heartBeatSending => _running != null;

    /// <summary>Does nothing while it runs.</summary>
    public void RestartHeartBeat()
    {
        if (heartBeatSending) return;
        _running = new();
        Beat(_running.Token).Forget();
    }

    public void StopHeartBeat()
    {
        _running?.Cancel();
        _running = null;
    }

    protected override void OnLoad() => RestartHeartBeat();

    protected override void OnUnload() => StopHeartBeat();

    async Task Beat(CancellationToken stop)
    {
        _heartBeatTimeoutCount = 0;
        var hungUp = LumoNetworkManager.Instance.SocketPlayer?.Socket?.HungUp ?? default;
        using var early = CancellationTokenSource.CreateLinkedTokenSource(stop, hungUp);
        while (_heartBeatTimeoutCount <= heartBeatTimeoutLimit)
        {
            if (_heartBeatTimeoutCount++ != 0) Loop.Guard(() => SendRequest());
            if (hungUp.IsCancellationRequested) await Wait.Seconds(HurriedInterval, stop: stop);
            else await Wait.Seconds(heartBeatInterval, stop: early.Token);
            if (stop.IsCancellationRequested) return;
        }

        GiveUp();
    }

    [ReceiveNoti(LumoNotification.RECEIVE_HEARTBEAT)]
    void OnHeartBeatResponse(ResponseAck reply)
    {
        if (reply is not { result: true, data: HeartBeatResp beat })
        {
            DebugTool.Log(DebugTool.Format.warning, "扑通", $"[{reply.code}, {reply.error}]");
            if (reply.code == UnknownToServer) GiveUp();
            return;
        }

        _heartBeatTimeoutCount = 0;
        AssetManager.Instance.SetEnableAlwaysCheck(beat.EnableLastModified);
        AssetManager.Instance.SetLastCheckTime(beat.LastCheckedTime);
        if (beat.MandatoryUpgrade) Lumo.App.App.Instance.OrNull()?.CheckVersions();
    }

    void GiveUp()
    {
        StopHeartBeat();
        LumoNetworkManager.Instance.ReConnected();
    }
}
