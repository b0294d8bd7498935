using Lumo.App.Data;

namespace Lumo.App.CreatePanel;

/// <summary>Chooses the place of a shot.</summary>
public class BackgroundPanel : CreateBasePanel
{
    public UIScrollView background_List;

    /// <summary>Names who made the background.</summary>
    public SceneObject AuthorNameBG;

    protected override (UIScrollView, string) Kind => (background_List, CurrentCellData.background);

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        Sheet.Applied += ShowAssetAuthor;
    }

    public override void OnBeforeEnter()
    {
        base.OnBeforeEnter();
        ShowAssetAuthor();
    }

    public void ShowAssetAuthor()
    {
        var author = CurrentCellData.Instance.GetCurrentBackGroundAuthor();
        AuthorNameBG.Active = !string.IsNullOrEmpty(author);
        if (AuthorNameBG.Active) AuthorNameBG.InChildren<RichLabel>()!.Text = $"Credit by <b>{author}</b>";
    }
}
