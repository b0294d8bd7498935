using System.Net;

namespace Lumo.App.Panel;

/// <summary>Opens the links of an agreement text. Their ids are URL-encoded addresses.</summary>
public class LoginTextMeshLink : Component, IPointerClick
{
    public RichLabel TMPText;

    public void OnPointerClick(PointerEvent e)
    {
        if (TMPText.LinkAt(e.Position) is not (>= 0 and var index)) return;
        var id = TMPText.Info.Links[index].Id;
        EngineLog.Info(id);
        LumoURI.OpenURL(WebUtility.UrlDecode(id), UIPanelManager.Instance.currentPanel);
    }

    protected override void OnStarted() => TMPText.TakesPointers = true;
}
