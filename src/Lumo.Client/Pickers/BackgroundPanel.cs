using Lumo.App.Data;

namespace Lumo.App.CreatePanel;

/// <summary>Chooses the place of a shot.</summary>
public class BackgroundPanel : CreateBasePanel
{
    public UIScrollView background_List;

    protected override (UIScrollView, string) Kind => (background_List, CurrentCellData.background);
}
