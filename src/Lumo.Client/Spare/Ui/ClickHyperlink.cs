using Lumo.App.Panel;

namespace Lumo;

/// <summary>Opens the link under a click on the rich label beside it.</summary>
public class ClickHyperlink : Component, IPointerClick
{
    RichLabel? m_txtLink;

    public void OnPointerClick(PointerEvent eventData)
    {
        if (m_txtLink == null || m_txtLink.LinkAt(eventData.Position) is not (>= 0 and var index)) return;
        var link = m_txtLink.Info.Links[index];
        EngineLog.Info(link.Text);
        DidClickLinkCallBack(link.Id);
    }

    public void DidClickLinkCallBack(string strURL) => LumoURI.OpenURL(strURL, UIPanelManager.Instance.currentPanel);

    protected override void OnCreated()
    {
        m_txtLink = Get<RichLabel>();
        m_txtLink.OrNull()?.TakesPointers = true;
    }
}
