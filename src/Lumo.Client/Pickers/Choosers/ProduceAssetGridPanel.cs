using Lumo.App.Panel;

namespace Lumo.App.CreatePanel;

/// <summary>Chooses things of the kind that it is opened with.</summary>
public class ProduceAssetGridPanel : CreateBasePanel
{
    protected override (UIScrollView, string) Kind => ShootOption.KindOf(_data.currentOption ?? "");
}
