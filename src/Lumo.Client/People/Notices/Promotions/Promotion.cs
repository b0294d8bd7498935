/*
 * Holds a picture and its target. Open chooses by goToType whether the target goes to the device's
 * browser, to LumoURI or to a panel, and does nothing without a gotoUrl.
 */
using Lumo.App.Panel;

namespace Lumo.App;

/// <summary>A picture that leads somewhere.</summary>
public class Promotion
{
    public int id;
    public string? picture;
    public GoToType goToType;

    /// <summary>An address, a link, a topic or a product.</summary>
    public string? gotoUrl;

    public void Open()
    {
        if (gotoUrl is not { } target) return;
        EngineLog.Info($"{goToType} {target}");
        var panels = UIPanelManager.Instance;
        switch (goToType)
        {
            // Whatever stands before the first "http" is cut off. A target without it matches no
            // case, so nothing opens.
            case GoToType.PHONE_BROWSER when target.IndexOf("http", StringComparison.Ordinal) is >= 0 and var start:
                Device.OpenLink(target[start..]);
                break;
            case GoToType.APP_BROWSER:
                LumoURI.OpenURL(target, panels.GetCurrentPanel());
                break;
            case GoToType.TOPIC:
                panels.PushPanel(ScreenName.TopicPostPanel, target);
                break;
            case GoToType.MALL_ITEM:
                panels.PushPanel(ScreenName.ProductDetailsPanel, target);
                break;
        }
    }
}
