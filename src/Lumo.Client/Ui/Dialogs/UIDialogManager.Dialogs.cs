namespace Lumo.App.Panel;

// Each operation opens one more dialog in front. It answers false when none could be shown; the callback then never
// runs.
public partial class UIDialogManager
{
    /// <summary>Ends with the number of the button, or with -1 when none was pressed or no dialog could be shown.</summary>
    /// <param name="show">Shows a dialog with this callback.</param>
    public static Task<int> AnswerOf(Func<DialogCallback, bool> show)
    {
        var answer = new TaskCompletionSource<int>();
        return show(button => answer.TrySetResult(button)) ? answer.Task : Task.FromResult(-1);
    }

    public bool ShowDialogMessageBox(string title, string content, string button, DialogCallback? callback) =>
        Show<PopupDialogMessageBox>(callback, dialog => dialog.InitDialog(title, content, [button]));

    public bool ShowDialog2Buttons(
        string title, string content, string button1, string button2, DialogCallback? callback,
        int defaultButton = 1) =>
        Show<PopupDialog2Buttons>(
            callback, dialog => dialog.InitDialog(title, content, [button1, button2], defaultButton));

    /// <summary>
    /// A question whose title, content, no and yes have keys numbered in this order. Only a press on yes answers true.
    /// </summary>
    /// <param name="first">The number of the title's key; 0 is not written.</param>
    /// <param name="icon">A picture above the title.</param>
    public async Task<bool> Ask(string key, int first = 0, Texture? icon = null)
    {
        return await AnswerOf(take => icon
            ? ShowDialog2ButtonsWithIcon(Text(0), icon, Text(1), Text(2), Text(3), take)
            : ShowDialog2Buttons(Text(0), Text(1), Text(2), Text(3), take)) == 1;

        string Text(int number) => Locale.GetText(Locale.KeyAt(key, first + number));
    }

    /// <summary>A question whose text may hold pictures, such as the sign of a currency.</summary>
    public async Task<bool> Ask(string title, string content, string no, string yes) =>
        await AnswerOf(take => ShowDialog2ButtonsMultiContent(title, [content], no, yes, take)) == 1;

    /// <param name="content">The hint in the empty input, and the answer when nothing was typed.</param>
    public bool ShowDialog2ButtonsWithInput(string title, string content, string button1, string button2,
        DialogCallback<int, string, bool>? callback, int defaultButton = 1) =>
        FadeIn(
            Open<BaseDialog>(nameof(PopupDialog2ButtonsWithInput),
                dialog => dialog.InitDialog(title, content, [button1, button2], defaultButton)),
            _callbackValueDic, callback);

    /// <summary>Asks for a name; none when the user does not want to give one.</summary>
    /// <param name="hint">Also the answer when nothing was typed.</param>
    public Task<string?> AskName(string title, string hint, string no, string yes)
    {
        var answer = new TaskCompletionSource<string?>();
        if (!ShowDialog2ButtonsWithInput(title, hint, no, yes, Take)) answer.SetResult(null);
        return answer.Task;

        bool Take(int result, string name)
        {
            var stays = result == 1 && string.IsNullOrWhiteSpace(name);
            if (stays) Toast(Locale.GetText("Common/nameEmpty"), time: 2);
            else answer.SetResult(result == 1 ? name : null);
            return stays;
        }
    }

    public bool ShowDialog2ButtonsMultiContent(string title, List<string> contents, string button1, string button2,
        DialogCallback? callback, int defaultButton = 1) =>
        Show<PopupDialog2ButtonsMultiContent>(
            callback, dialog => dialog.InitDialog(title, contents, [button1, button2], defaultButton));

    public bool ShowDialog2ButtonsWithIcon(string title, Texture? icon, string content, string button1, string button2,
        DialogCallback? callback, int defaultButton = 1) =>
        Show<PopupDialog2ButtonsWithIcon>(callback, dialog =>
        {
            dialog.InitDialog(title, content, [button1, button2], defaultButton);
            dialog.SetIcon(icon);
        });

    public bool ShowDialog1ButtonsWithIcon(string title, List<Texture> contentIcon, string content, string button1,
        DialogCallback? callback, int defaultButton = 1) =>
        Show<PopupDialog1ButtonsWithIcon>(callback, dialog =>
        {
            dialog.InitDialog(title, content, [button1], defaultButton);
            dialog.SetIcon(contentIcon);
        });

    public bool ShowDialog3Buttons(string title, string content, string button1, string button2, string button3,
        DialogCallback? callback, int defaultButton = 2) =>
        Show<PopupDialog3Buttons>(
            callback, dialog => dialog.InitDialog(title, content, [button1, button2, button3], defaultButton));

    /// <summary>Answers 0 to ignore, 1 to accept, 2 to refuse.</summary>
    public bool ShowInviteDialog(object? data, DialogCallback? callback) =>
        Show<InviteDialog>(nameof(InviteDialog), callback, dialog => dialog.InitDialog(data), dim: false);

    /// <summary>Answers the option's index, or -1. A special type of 1 highlights the caption.</summary>
    public bool ShowPopupActionSheet(
        string[] buttons, int[]? specialType, DialogCallback? callback, int cancelButtonSpecialType = 0) =>
        Show<PopupActionSheet>(
            callback, dialog => dialog.InitDialog("", "", buttons, specialType, cancelButtonSpecialType));

    /// <summary>For a setting with up to seven options. Answers the chosen one's index, or -1.</summary>
    public bool ShowGraphicDialog(string title, string[] buttonContents, string nowStatus, DialogCallback? callback) =>
        Show<UIGraphicDialog>(callback, dialog => dialog.Init(title, buttonContents, nowStatus));

    public bool ShowDialog2ButtonsWithCustomizeSuitInput(
        string title, string placeholder, string content, string button1, string button2,
        AsyncDialogCallback<int, string, bool>? callback, int defaultButton = 1) =>
        FadeIn(
            Open<ISuitNameDialog>("PopupDialog2ButtonsWithCustomizeSuitInput",
                dialog => dialog.Init(title, placeholder, content, [button1, button2], defaultButton)),
            _asyncCallbackValueDic, callback);

    /// <summary>Answers the bit of the chosen target, or 0.</summary>
    public bool ShowShareDialog(int showFlag, string title, DialogCallback? callback) =>
        Show<IShareDialog>("SharePopup", callback, dialog => dialog.InitDialog(showFlag, title));

    /// <summary>Answers 0 for public, 1 for friends, 2 for private, or -1.</summary>
    public bool ShowPermissionDialog(int status, DialogCallback? callback) =>
        Show<IPermissionDialog>("PostPermissionPopup", callback, dialog => dialog.InitDialog(status));

    public bool ShowDepositDialog<TData>(TData data, DialogCallback? callback) =>
        Show<IDepositDialog<TData>>("DepositDialog", callback, dialog => dialog.InitDialog(data, callback));

    public bool ShowSuitItemDialog<TData>(TData suitItemData, DialogCallback? callback) =>
        Show<ISuitItemDialog<TData>>("SuititemDialog", callback, dialog => dialog.InitSuititemDialog(suitItemData));

    /// <summary>One item, at once and without a callback.</summary>
    public bool ShowPopup(string title, string numberContent, string content = "", Texture? texture2D = null) =>
        Open<IItemDialog>("ItemPop", dialog => dialog.Init(title, numberContent, content, texture2D));

    /// <summary>For a dialog whose template is named like its class.</summary>
    bool Show<T>(DialogCallback? callback, Action<T> setUp) where T : BaseDialog =>
        Show(typeof(T).Name, callback, setUp);
}
