using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.App.Panel;

public class EyebrowCustomizePanel() : HeadRegionPanel(20, 19, 21, 22, 23)
{
    public PatternChangeButton eyeBrow;

    protected override void BindCells()
    {
        const string Texture = "pid_eyebrow_texture";
        Bind(eyeBrow, "eyebrow", none: false, [Texture]);

        // A head may name a list of its own.
        Pinch.RefreshLoadPattern(eyeBrow, [Texture], [AssetTypeKey.head], null, listName: null, haveNone: false);
    }
}
