/*
 * Adds a subtitle and a picture to the text notice, and logs a tap on a linked notice before the
 * base class follows the link.
 */
using Lumo.NativeServices;

namespace Lumo.App;

/// <summary>One with a picture, and more to say.</summary>
public class NoticeOfficialCell : NoticeOfficialTextCell
{
    public Label subText;
    public RawImageControl banner;

    public override void SetData(OfficialFeedData row, WebTextureLoader pictures)
    {
        // Has to come first: it sets Notice, which the next lines read.
        base.SetData(row, pictures);
        subText.Text = Notice.subtitle ?? "";
        banner.Load(pictures, Notice.img);
    }

    public override void OnPointerClick(PointerEvent e)
    {
        if (Notice.HasLink)
        {
            LumoAnalyticService.Instance.LogEvent(
                LumoAnalyticConsts.NOTICE_OFFICIALLINK_OPEN, "topic", () => Notice.title ?? "");
        }

        base.OnPointerClick(e);
    }
}
