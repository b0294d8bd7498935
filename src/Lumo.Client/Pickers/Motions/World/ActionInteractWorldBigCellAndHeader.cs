namespace Lumo.App.CreatePanel;

/// <summary>The first row of what two people may do from a level of friendship on.</summary>
public class ActionInteractWorldBigCellAndHeader : ActionWorldBigCell
{
    public Image friendshipHeadTitle;

    public override void SetData(CreateAMD_CommonData[] row, WebTextureLoader pictures, UIScrollView list)
    {
        base.SetData(row, pictures, list);
        var level = ((MotionAsset)row[0]).Action.friendshipLevel;
        friendshipHeadTitle.Sprite = Assets.Load<Sprite>($"Texture/title_friendship/{level}");
    }
}
