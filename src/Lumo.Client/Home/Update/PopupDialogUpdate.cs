namespace Lumo.App.Panel;

/// <summary>Tells of a new version, with a picture and a description that scrolls when it is long.</summary>
public class PopupDialogUpdate : BaseDialog
{
    const float SpaceBelowShort = 90, SpaceBelowLong = 60;

    public RawImageControl image;
    public RichLabel describeText;
    public Button buttonOK;
    public Label buttonText;
    public ScrollArea scroll;
    public float descMaxHeight = 400;
    public LayoutItem bottomSpaceBox;

    Texture? _downloaded;

    public override void InitDialog(string title, string content, string[] buttonTexts, int defaultButton = 0)
    {
    }

    public void Init(string describe, string? imageURL)
    {
        EngineLog.Info(describe);
        describeText.Text = describe;
        Bind(buttonOK, 0);
        FitDescription();
        if (!string.IsNullOrEmpty(imageURL)) ShowPicture(imageURL).Forget();
    }

    protected override void OnDestroyed() => Destroy(_downloaded);

    void FitDescription()
    {
        var isLong = LimitHeight(scroll, descMaxHeight);
        bottomSpaceBox.MinHeight = bottomSpaceBox.Height = isLong ? SpaceBelowLong : SpaceBelowShort;
    }

    async Task ShowPicture(string imageURL)
    {
        _downloaded = await HttpManager.Instance.DownloadTexture(imageURL, "");
        if (this) (image.Color, image.Texture) = (Color.White, _downloaded);
        else Destroy(_downloaded);
    }
}
