namespace Lumo.App.Panel;

// The dialogs of the start-up.
public partial class UIDialogManager
{
    public bool ShowUpdateDialog(string desc, string? imageURL, DialogCallback? callback) =>
        Show<PopupDialogUpdate>(callback, dialog => dialog.Init(desc, imageURL));

    /// <summary>Answers only when the user agrees.</summary>
    public bool ShowUserAgreementDialog(string content, DialogCallback? callback) =>
        Show<UserLoginAgreementDialog>(callback, dialog => dialog.InitDialog(content, callback));
}
