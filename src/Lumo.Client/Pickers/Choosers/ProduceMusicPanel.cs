namespace Lumo.App.CreatePanel;

/// <summary>The page of a <see cref="MusicAssetPopupPanel"/>.</summary>
public class ProduceMusicPanel : EmptyPanel
{
    public ProduceMusicPanel() => popup = ScreenName.MusicAssetPopupPanel;
}
