using Lumo.App.Panel;
using Lumo.App.Share;
using Lumo.NativeServices;

namespace Lumo;

/// <summary>The sheet with all that can be done with a post. Answers the bit of the chosen entry, or 0.</summary>
public class SharePopup : SheetDialog, IShareDialog
{
    /// <summary>In the order of <see cref="AboutSharePop.SharePopType"/>.</summary>
    public Button[] bottomBtns = [];

    /// <summary>In the order of <see cref="AboutSharePop.SharePlatform"/>.</summary>
    public Button[] shareBtns = [];

    public Button shadowBtn, exitBtn;
    public TextGraphic titleText;
    public SceneObject shareBtnsRoot, line;

    protected override Ease ExitEase => Ease.OutCubic;

    public override void InitDialog(string title, string content, string[] buttonTexts, int defaultButton = 0)
    {
    }

    /// <param name="showFlag">The bits of the entries to offer.</param>
    public void InitDialog(int showFlag, string title)
    {
        titleText.Text = title;
        Offer(bottomBtns, firstBit: 0);
        Offer(shareBtns, AboutSharePop.bitNum + 1);
        Bind(shadowBtn, 0);
        Bind(exitBtn, 0);
        shareBtnsRoot.Active = line.Active = LumoShareService.Instance.GetShareMethods() != null;
        SlideIn();

        void Offer(Button[] buttons, int firstBit)
        {
            for (var i = 0; i < buttons.Length; i++)
            {
                var flag = 1 << (firstBit + i);
                buttons[i].Object.Active = (showFlag & flag) != 0;
                Bind(buttons[i], flag);
            }
        }
    }
}
