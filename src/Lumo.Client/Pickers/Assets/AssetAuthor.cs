namespace Lumo.App.CreatePanel;

/// <summary>Names who made the chosen background; shown only when somebody is named.</summary>
public class AssetAuthor : Component
{
    public RichLabel text;

    protected override void OnCreated()
    {
        InParents<PickerSheet>()!.Applied += _ => Show();
        Show();
    }

    void Show()
    {
        var author = BackgroundChangeControl.Instance.ShownBackGround?.assetAuthor;
        Object.Active = !string.IsNullOrEmpty(author);
        text.Text = $"Credit by <b>{author}</b>";
    }
}
