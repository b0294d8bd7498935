namespace Lumo.App.Panel;

/// <summary>One piece of a role suit in large. A tap beside it closes.</summary>
public class SuititemDialog : BaseDialog, ISuitItemDialog<SuitItemData>
{
    public Label DisplayText, ContentText;

    /// <summary>One child for each star.</summary>
    public Node StarsGroup;

    public Button ShadowMask;
    public WebTextureImage Thumbnail;

    public void InitSuititemDialog(SuitItemData data)
    {
        DisplayText.Text = data.displayName ?? "";
        ContentText.Text = data.description ?? "";
        Thumbnail.SetTexture(data.thumbnail);
        for (var i = 0; i < StarsGroup.Count; i++) StarsGroup.Child(i).Object.Active = i < data.rarity;
        Bind(ShadowMask, 0);
    }

    public override void InitDialog(string title, string content, string[] buttonTexts, int defaultButton = 0)
    {
    }
}
