namespace Lumo.App.Panel;

/// <summary>The standard error dialogs. The caller decides in its callback whether to try again.</summary>
public class UIErrorManager : Singleton<UIErrorManager>
{
    /// <summary>While it is set, further download errors are dropped and never call back.</summary>
    public bool downloadErrorDialogCreated;

    /// <summary>The answer to the network error that is up.</summary>
    Task _networkAnswer = Task.CompletedTask;

    static UIDialogManager Dialogs => UIDialogManager.Instance;

    /// <summary>Comes back whenever it is answered.</summary>
    public void CriticalError(string additionalMessage) =>
        Dialogs.ShowDialogMessageBox(
            Locale.GetText(LocaleKey.UIErrorManager_CriticalError_ShowDialogMessageBox),
            Locale.GetText(LocaleKey.UIErrorManager_CriticalError_ShowDialogMessageBox1, additionalMessage),
            Locale.GetText(LocaleKey.UIErrorManager_CriticalError_ShowDialogMessageBox2),
            _ => CriticalError(additionalMessage));

    /// <summary>False when no dialog could be shown.</summary>
    public bool NetworkError(string additionalMessage, DialogCallback? callback) =>
        Dialogs.ShowDialogMessageBox(
            Locale.GetText(LocaleKey.UIErrorManager_NetworkError_ShowDialogMessageBox),
            additionalMessage,
            Locale.GetText(LocaleKey.UIErrorManager_NetworkError_ShowDialogMessageBox1),
            callback);

    /// <summary>
    /// Ends when the dialog is answered; what fails meanwhile waits for the same answer. Where none can be shown it
    /// ends after a second, so a retry loop neither hangs nor races.
    /// </summary>
    public Task NetworkErrorAsync(string additionalMessage)
    {
        if (!_networkAnswer.IsCompleted) return _networkAnswer;
        var answered = new TaskCompletionSource();
        return _networkAnswer = NetworkError(additionalMessage, _ => answered.SetResult())
            ? answered.Task
            : Wait.Seconds(1, real: true);
    }

    public void DownloadError(string additionalMessage, DialogCallback? callback)
    {
        if (downloadErrorDialogCreated) return;
        downloadErrorDialogCreated = Dialogs.ShowDialogMessageBox(
            Locale.GetText(LocaleKey.UIErrorManager_DownloadError_ShowDialogMessageBox),
            Locale.GetText(LocaleKey.UIErrorManager_DownloadError_ShowDialogMessageBox1, additionalMessage),
            Locale.GetText(LocaleKey.UIErrorManager_DownloadError_ShowDialogMessageBox2),
            result => DownloadErrorAnswered(result, callback));
    }

    /// <summary>Answers 0 to try again, 1 to cancel.</summary>
    public void DownloadErrorWithCancel(string additionalMessage, DialogCallback? callback)
    {
        if (downloadErrorDialogCreated) return;
        downloadErrorDialogCreated = Dialogs.ShowDialog2Buttons(
            Locale.GetText(LocaleKey.UIErrorManager_DownloadErrorWithCancel_ShowDialog2Buttons),
            Locale.GetText(LocaleKey.UIErrorManager_DownloadErrorWithCancel_ShowDialog2Buttons1, additionalMessage),
            Locale.GetText(LocaleKey.UIErrorManager_DownloadErrorWithCancel_ShowDialog2Buttons2),
            Locale.GetText(LocaleKey.UIErrorManager_DownloadErrorWithCancel_ShowDialog2Buttons3),
            result => DownloadErrorAnswered(result, callback));
    }

    /// <summary>For a full disk or a closed folder. Answers as <see cref="DownloadErrorWithCancel"/>.</summary>
    public void DownloadNotStored(DialogCallback? callback)
    {
        if (downloadErrorDialogCreated) return;
        downloadErrorDialogCreated = Dialogs.ShowDialog2Buttons(
            Locale.GetText("UIErrorManager/Template/notStored"),
            Locale.GetText("UIErrorManager/Template/makeRoom"),
            Locale.GetText(LocaleKey.UIErrorManager_DownloadErrorWithCancel_ShowDialog2Buttons2),
            Locale.GetText(LocaleKey.UIErrorManager_DownloadErrorWithCancel_ShowDialog2Buttons3),
            result => DownloadErrorAnswered(result, callback));
    }

    void DownloadErrorAnswered(int result, DialogCallback? callback)
    {
        downloadErrorDialogCreated = false;
        callback?.Invoke(result);
    }
}
