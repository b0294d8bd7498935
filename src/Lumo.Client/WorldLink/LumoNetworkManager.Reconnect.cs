using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.Produce;

namespace Lumo;

// Coming back after a loss: unseen outside the world, behind a mask inside it.
public partial class LumoNetworkManager
{
    /// <summary>Seconds behind the mask until the user is asked whether to go on.</summary>
    const float Patience = 60;

    const int RetryButton = 1;

    /// <summary>Seconds before each attempt; the last holds for all further ones.</summary>
    static readonly float[] _reConnectTime = [1, 2, 3, 5, 10];

    /// <summary>Runs at every attempt that the user sees, and on the way to a map: a film is cut off.</summary>
    public Action? onReconnectCall;

    bool _breakReconnect, _waitReConnecting, _countReconnectTime, _maskShown;
    int _reConnectCount;
    float _nonsilentTimeout;
    BaseDialog? _retryDialog;

    /// <summary>Switching it on takes the mask away at once.</summary>
    public bool SilentlyReconnect
    {
        get;
        set
        {
            field = value;
            if (value) HideMask();
        }
    } = true;

    /// <summary>Begins to reconnect, unless that is under way or the session has been ended.</summary>
    public void ReConnected()
    {
        if (!_breakReconnect && !_waitReConnecting) Reconnect(_session.Token).Forget();
    }

    /// <summary>Leads the user home: the server cannot be reached, or holds no place in the world any more.</summary>
    private static partial void QuitWorld(bool unreachable);

    async Task Reconnect(CancellationToken session)
    {
        (_waitReConnecting, _reConnectCount) = (true, 0);
        ResultWithCodeAndData<bool>? login;
        try
        {
            do
            {
                await PrepareAttempt(session);
                login = session.IsCancellationRequested ? null : await Attempt(session);
                if (session.IsCancellationRequested) return;
            }
            while (login is not { success: true });
        }
        finally
        {
            if (!session.IsCancellationRequested) EndReconnect();
        }

        if (login.data) WorldManager.Instance.AskReconnectWorld();
        else if (UserRoom.IsWorld) QuitWorld(unreachable: false);
    }

    async Task PrepareAttempt(CancellationToken session)
    {
        isLogin = false;
        StopHeartBeat();
        if (_reConnectCount == 0) (_nonsilentTimeout, _countReconnectTime) = (0, true);
        if (!SilentlyReconnect)
        {
            ShowMask();
            if (_nonsilentTimeout >= Patience && !session.IsCancellationRequested) await AskToRetry(session);
        }

        await Wait.Seconds(_reConnectTime[Math.Clamp(_reConnectCount, 0, _reConnectTime.Length - 1)], stop: session);
    }

    /// <summary>None when there was no connection to sign in on.</summary>
    async Task<ResultWithCodeAndData<bool>?> Attempt(CancellationToken session)
    {
        _reConnectCount++;
        EngineLog.Info("<color=yellow>尝试重新连接服务器</color>");
        if (IsSocketConnected) _socketPlayer!.Socket!.Close();

        var connected = await ConnectSocket();
        await Wait.Seconds(0.1, stop: session);
        return connected && !session.IsCancellationRequested ? await Login() : null;
    }

    async Task AskToRetry(CancellationToken session)
    {
        _countReconnectTime = false;
        var dialogs = UIDialogManager.Instance;
        var answer = UIDialogManager.AnswerOf(callback => dialogs.ShowDialog2Buttons(
            Locale.GetText(LocaleKey.LumoNetworkManager_ReConnected_ShowDialog2Buttons),
            Locale.GetText(LocaleKey.LumoNetworkManager_ReConnected_ShowDialog2Buttons1),
            Locale.GetText(LocaleKey.LumoNetworkManager_ReConnected_ShowDialog2Buttons2),
            Locale.GetText(LocaleKey.LumoNetworkManager_ReConnected_ShowDialog2Buttons3), callback, RetryButton));
        if (!answer.IsCompleted) _retryDialog = dialogs.curDialog;

        var retry = await answer == RetryButton;
        if (session.IsCancellationRequested) return;

        // After a retry the next failure finds the count at 0, and begins a new minute. Who leaves is not asked again.
        (_retryDialog, _nonsilentTimeout, _reConnectCount) = (null, 0, retry ? -1 : _reConnectTime.Length - 1);
        if (!retry && UserRoom.IsWorld) QuitWorld(unreachable: true);
    }

    void BreakReconnect()
    {
        _breakReconnect = true;
        if (Loop.Quitting) return;

        if (_retryDialog) UIDialogManager.Instance.DialogResult(_retryDialog, -1);
        EndReconnect();
    }

    void EndReconnect()
    {
        (_waitReConnecting, _countReconnectTime, _retryDialog) = (false, false, null);
        HideMask();
    }

    void ShowMask()
    {
        _maskShown = true;
        UIDialogManager.Instance.CloseLoadingDialog();
        UIDialogManager.Instance.ShowReconnectMask();
        Loop.Guard(onReconnectCall);
    }

    void HideMask()
    {
        if (_maskShown) UIDialogManager.Instance.HideReconnectMask();
        _maskShown = false;
    }
}
