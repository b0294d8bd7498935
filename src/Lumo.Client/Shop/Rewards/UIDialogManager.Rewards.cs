namespace Lumo.App.Panel;

// What the user has received.
public partial class UIDialogManager
{
    /// <summary>Nothing is shown without items. The template's own title and button text stand.</summary>
    public bool ShowGetItemDialog(string title, string buttonText, Data.DataManager.UserItemDisplay[]? itemDisplays,
        DialogCallback? callback, WebTextureLoader? webTextureLoader = null, bool hideBackground = false) =>
        itemDisplays is [_, ..] && Show<GetItemDialog>(callback, dialog => dialog.Init(itemDisplays, hideBackground));
}
