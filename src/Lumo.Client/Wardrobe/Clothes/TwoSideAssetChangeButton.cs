namespace Lumo.App.Panel;

/// <summary>A cell for pieces that are worn in pairs, with a list for each side.</summary>
public class TwoSideAssetChangeButton : AssetChangeButton
{
    TwoSideAssetChangePanelData? _pair;

    protected override IEnumerable<string> Worn => _pair?.Sides.Select(side => side.currentSelection) ?? [];

    public void SetData(AssetChangePanelData left, AssetChangePanelData right)
    {
        _pair = new(left, right);
        RefreshIcon();
    }

    public override void OnClick()
    {
        if (_pair != null) UIPanelManager.Instance.PushPanel(ScreenName.TwoSideAssetChangePanel, _pair);
    }
}
