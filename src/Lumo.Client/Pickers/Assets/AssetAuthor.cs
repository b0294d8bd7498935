using Lumo.App.Data;

namespace Lumo.App.CreatePanel;

/// <summary>Names who made the chosen background; shown only when somebody is named.</summary>
public class AssetAuthor : Component
{
    public RichLabel text;

    protected override void OnCreated()
    {
        InParents<PickerSheet>()!.Applied += Show;
        Show();
    }

    void Show()
    {
        var author = CurrentCellData.Instance.GetCurrentBackGroundAuthor();
        Object.Active = !string.IsNullOrEmpty(author);
        text.Text = $"Credit by <b>{author}</b>";
    }
}
