using Lumo.App.Panel;

namespace Lumo;

/// <summary>Opens the link under a click on the rich label beside it.</summary>
public class ClickHyperlink : Component, IPointerClick
{
    RichLabel? _txtLink;

    public void OnPointerClick(PointerEvent eventData)
    {
        if (_txtLink == null || _txtLink.LinkAt(eventData.Position) is not (>= 0 and var index)) return;
        var link = _txtLink.Info.Links[index];
        EngineLog.Info(link.Text);
        DidClickLinkCallBack(link.Id);
    }

    public void DidClickLinkCallBack(string strURL) => LumoURI.OpenURL(strURL, UIPanelManager.Instance.currentPanel);

    protected override void OnCreated()
    {
        _txtLink = Get<RichLabel>();
        _txtLink.OrNull()?.TakesPointers = true;
    }
}
