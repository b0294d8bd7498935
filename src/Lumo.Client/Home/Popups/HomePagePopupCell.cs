using Lumo.App.Panel;

namespace Lumo.App;

/// <summary>One announced page. A tap follows its destination.</summary>
public class HomePagePopupCell : ListCell, IPointerClick
{
    public RawImageControl roleThumbnail;

    HomePagePopupData? homePagePopupData;

    public void SetData(HomePagePopupData page, WebTextureLoader loader)
    {
        homePagePopupData = page;
        roleThumbnail.Load(loader, page.picture);
    }

    public void OnPointerClick(PointerEvent e)
    {
        if (homePagePopupData is not { gotoUrl: { } target, goToType: var kind }) return;

        EngineLog.Info($"{kind} {target}");
        var panels = UIPanelManager.Instance;
        switch (kind)
        {
            case GoToType.PHONE_BROWSER when target.IndexOf("http", StringComparison.Ordinal) is >= 0 and var start:
                Device.OpenLink(target[start..]);
                break;
            case GoToType.APP_BROWSER:
                LumoURI.OpenURL(target, panels.GetCurrentPanel());
                break;
            case GoToType.TOPIC:
                panels.PushPanel("TopicPostPanel", target);
                break;
            case GoToType.MALL_ITEM:
                panels.PushPanel("ProductDetailsPanel", target);
                break;
        }
    }
}
