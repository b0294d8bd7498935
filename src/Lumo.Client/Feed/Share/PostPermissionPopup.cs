using Lumo.App.Panel;

namespace Lumo;

/// <summary>Asks who may see a post: 0 everybody, 1 friends, 2 only the author.</summary>
public class PostPermissionPopup : SheetDialog, IPermissionDialog
{
    static readonly Color OptionColor = new(34 / 255f, 34 / 255f, 34 / 255f);

    public Button publicVisible, friendsVisible, privateBtn, exitButton, shadowExitButton;

    /// <summary>A check mark and a title for each choice.</summary>
    public SceneObject[] visibleToggle = [];

    public TextGraphic[] titleText = [];
    public Font regular, bold;

    protected override Ease ExitEase => Ease.OutCubic;

    public override void InitDialog(string title, string content, string[] buttonTexts, int defaultButton = 0)
    {
    }

    public void InitDialog(int status)
    {
        Mark(status);
        Bind(publicVisible, 0);
        Bind(friendsVisible, 1);
        Bind(privateBtn, 2);
        Bind(exitButton, -1);
        Bind(shadowExitButton, -1);
        SlideIn();
    }

    protected override void OnClick(int result)
    {
        if (result >= 0) Mark(result);
        base.OnClick(result);
    }

    void Mark(int chosen)
    {
        for (var i = 0; i < titleText.Length; i++)
        {
            visibleToggle[i].Active = i == chosen;
            (titleText[i].Color, titleText[i].Font) = i == chosen ? (HighlightColor, bold) : (OptionColor, regular);
        }
    }
}
