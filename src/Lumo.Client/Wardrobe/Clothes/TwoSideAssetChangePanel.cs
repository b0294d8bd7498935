namespace Lumo.App.Panel;

/// <summary>The same for pieces that are worn in pairs: each side of the body has its own list.</summary>
public class TwoSideAssetChangePanel : AssetChangePanel
{
    public RectNode leftRightChoose;
    public Toggle[] toggles = [];

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        Frame.Add(leftRightChoose, UIObjectAnimationHelper.Top);
        if (toggles is [var first, ..]) first.IsOn = true;
        foreach (var (toggle, side) in toggles.Zip(Sides)) toggle.TurnedOn.Add(() => Show(side.Rect));
    }

    protected override AssetChangePanelData[] ChoicesIn(object? data) =>
        data is TwoSideAssetChangePanelData pair ? pair.Sides : [];

    void Show(RectNode side)
    {
        if (Frame.Menu != side) Frame.Exchange(side);
    }
}
