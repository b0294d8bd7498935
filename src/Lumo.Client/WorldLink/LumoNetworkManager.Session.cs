using Com.Orvin.Protobuf.Common;
using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Net.TCP;
using Lumo.App.Panel;
using Lumo.App.Produce;

namespace Lumo;

// Connecting, signing in, and the two ways in which a session ends.
public partial class LumoNetworkManager
{
    const string LoginPanel = ScreenName.LoginStartPanel, TokenMissing = "902", TokenRefused = "903";

    /// <summary>Cancelled at each disconnect, so that nothing begun for one user acts for the next.</summary>
    CancellationTokenSource _session = new();

    /// <summary>The connect attempt in flight.</summary>
    TaskCompletionSource<bool>? _connecting;

    bool _signedInElsewhere;

    /// <summary>Goes on by itself, until the user is signed in or the session is ended.</summary>
    public void ConnectAndLogin() => Join(_session.Token).Forget();

    /// <summary>Callers at the same time share one attempt.</summary>
    public Task<bool> ConnectSocket()
    {
        if (_connecting != null) return _connecting.Task;
        if (IsSocketConnected) return Task.FromResult(true);

        var attempt = _connecting = new TaskCompletionSource<bool>();
        var player = _socketPlayer ??= new Player();
        isLogin = false;
        player.Connect(() => EndAttempt(attempt, true), () => EndAttempt(attempt, false), () =>
        {
            if (player == _socketPlayer) ReConnected();
        });
        return attempt.Task;
    }

    /// <summary>Also after a lost link: what the server was to report before has to be asked for again.</summary>
    public event Action? LoggedIn;

    /// <summary>The data tells whether the server still holds the user's place in a world.</summary>
    public async Task<ResultWithCodeAndData<bool>> Login()
    {
        var session = _session.Token;

        // Before the answer, right behind which the server may say something.
        RegisterSocketListener<CommonModule>();
        var reply = await WhileConnected(SendRequest<LumoLoginModule>());
        if (session.IsCancellationRequested) reply.InitNetResult();
        else if (reply is { success: true, data: LoginResp accepted }) OnLoggedIn(accepted);
        else OnLoginFailed(reply);

        var placeHeld =
            reply is { success: true, data: LoginResp { ReenterWorldType: ReenterWorldTypeEnum.Available } };
        return new() { success = reply.success, code = reply.code, error = reply.error, data = placeHeld };
    }

    public void StartHeartBeat()
    {
        if (!IsSocketConnected) return;

        if (Modules!.GetModule<HeartBeatModule>() is { } heart) heart.RestartHeartBeat();
        else Modules.LoadModule<HeartBeatModule>();
    }

    /// <summary>Also ends every wait for a reply, with "-1".</summary>
    public void StopHeartBeat()
    {
        Modules?.GetModule<HeartBeatModule>()?.StopHeartBeat();
        Modules?.StopAllRequest();
    }

    /// <summary>Ends the connection for good: nothing reconnects until somebody connects again.</summary>
    public void DisConnectedServer()
    {
        var attempt = _connecting;
        _session.Cancel();
        (_session, _connecting, isLogin) = (new(), null, false);
        BreakReconnect();

        StopHeartBeat();
        Modules?.UnloadAll();
        _socketPlayer?.Dispose();
        _socketPlayer = null;
        attempt?.SetResult(false);
    }

    /// <summary>Signs out and tells the user why. It is often called several times over, and then acts once.</summary>
    public void OnOtherDeviceLogin() => Leave(LocaleKey.LumoNetworkManager_OnOtherDeviceLogin_ShowDialogMessageBox);

    /// <summary>The same when the servers do not know the sign-in any more, for whatever reason.</summary>
    public void OnSignInRefused() => Leave(LocaleKey.LumoNetworkManager_OnSignInRefused_ShowDialogMessageBox);

    /// <param name="reason">The key of the title; content and button are numbered after it.</param>
    void Leave(string reason)
    {
        if (!_signedInElsewhere) LeaveForOtherDevice(reason).Forget();
    }

    async Task Join(CancellationToken session)
    {
        // Even a first attempt that fails must be followed by others, also after an earlier sign-out.
        _breakReconnect = false;
        var login = await ConnectSocket() ? await Login() : null;
        if (session.IsCancellationRequested) return;

        if (login is { success: true })
        {
            if (login.data && !UserRoom.IsWorld) WorldManager.Instance.AskReconnectWorld();
        }
        else if (login != null || DataManager.Instance.loggedIn) ReConnected();
    }

    void EndAttempt(TaskCompletionSource<bool> attempt, bool connected)
    {
        if (attempt != _connecting) return;

        _connecting = null;
        if (connected)
        {
            DebugTool.Log(DebugTool.Format.success, "socket connect success");
            StartHeartBeat();
            _breakReconnect = false;
        }
        else DebugTool.Log(DebugTool.Format.warning, "socket connect faild");

        attempt.SetResult(connected);
    }

    /// <summary>What hangs up does not answer any more, and what it has granted just before is gone with it.</summary>
    async Task<ResultWithCodeAndData<object>> WhileConnected(Task<ResultWithCodeAndData<object>> request)
    {
        var hungUp = _socketPlayer?.Socket?.HungUp ?? default;
        await Wait.Until(() => request.IsCompleted || hungUp.IsCancellationRequested);
        if (!request.IsCompleted) StopHeartBeat();
        var reply = await request;
        if (reply.success && hungUp.IsCancellationRequested) reply.InitNetResult();
        return reply;
    }

    void OnLoggedIn(LoginResp reply)
    {
        isLogin = true;
        DebugTool.Log(DebugTool.Format.success,
            $"LumoNetworkManager (Login): [{reply.Resp.Code}, 世界状态{reply.ReenterWorldType}]");
        WorldManager.Instance.Init();
        Loop.Guard(LoggedIn);
    }

    void OnLoginFailed(ResultWithCodeAndData<object> reply)
    {
        isLogin = false;
        DebugTool.Log(DebugTool.Format.warning, $"LumoNetworkManager (Login): [{reply.code}, {reply.error}]");
        if (reply.code is TokenMissing or TokenRefused) OnSignInRefused();
    }

    /// <summary>The rooms leave everything.</summary>
    private partial Task ClearAllRooms();

    async Task LeaveForOtherDevice(string reason)
    {
        _signedInElsewhere = true;
        UIDialogManager.Instance.Withheld = LumoNetError.ConnectionUnstable;
        try
        {
            // At once: the server has let go of this connection, and must not be asked again with a dead token.
            DisConnectedServer();
            await ClearAllRooms();
            DataManager.Instance.ClearCurrentUserData();
            await DataManager.Instance.Logout();
            UIDialogManager.Instance.CloseDialogs();
            await UIDialogManager.AnswerOf(callback => UIDialogManager.Instance.ShowDialogMessageBox(
                Locale.GetText(reason), Locale.GetText(Locale.KeyAt(reason, 1)), Locale.GetText(Locale.KeyAt(reason, 2)),
                callback));

            var panels = UIPanelManager.Instance;
            await Wait.Until(() => !panels.PanelChanging);
            if (panels.GetCurrentPanelName() != LoginPanel) panels.PushPanel(LoginPanel);
        }
        finally
        {
            _signedInElsewhere = false;
            UIDialogManager.Instance.Withheld = null;
        }
    }
}
