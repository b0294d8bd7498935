/*
 * Takes a link apart at "://" and picks its destination by the first pattern that fits the parts.
 * Links of the own scheme go to the popup manager or through Act to a panel or the web view; other
 * schemes are handed to the device, and the user sees a toast if that fails.
 */
using Lumo.App;
using Lumo.App.Panel;

namespace Lumo;

/// <summary>
/// Opens links: "kuvo://panel://NAME" and "kuvo://webview://ADDRESS" inside the program, all others outside.
/// </summary>
public static class LumoURI
{
    const string Separator = "://", OwnScheme = "kuvo";

    /// <summary>They make sense over any screen.</summary>
    static readonly string[] Popups = [ScreenName.TeamInvitePopupPanel];

    /// <param name="context">The panel that shows the link; it changes nothing.</param>
    public static void OpenURL(string? url, BasePanel? context = null)
    {
        if (string.IsNullOrEmpty(url))
        {
            DebugTool.D("URL is EMPTY/NULL", context, DebugTool.Type.Error);
            return;
        }

        // At most three parts are made, so an address behind "webview" keeps its own "://" in the
        // last one.
        switch (url.Split(Separator, 3))
        {
            case [_]:
                EngineLog.Error("Scheme should followed by \"://\"");
                break;
            case [OwnScheme, _]:
                EngineLog.Error("Action should followed by \"://\"");
                break;
            // This has to stand before the general case below, which would match as well and send
            // the popup to UIPanelManager.
            case [OwnScheme, "panel", var popup] when Popups.Contains(popup):
                UIPopupPanelManager.Instance.PushPanel(popup);
                break;
            case [OwnScheme, var action, var argument]:
                Act(action, argument, context);
                break;
            default:
                if (Device.OpenLink(url)) break;
                EngineLog.Warn("A link could not be opened.");
                UIDialogManager.Instance.Toast(Locale.GetText("Common/linkFailed"));
                break;
        }
    }

    static void Act(string action, string argument, BasePanel? context)
    {
        DebugTool.D(action, context, DebugTool.Type.Warning);
        DebugTool.D(argument, context, DebugTool.Type.Warning);
        // Only a panel that is found and does not stand alone is refused. A name for which
        // GetPanel finds nothing still goes on to PushPanel.
        if (action == "panel" && UIPanelManager.Instance.GetPanel(argument).OrNull() is { standsAlone: false })
            UIDialogManager.Instance.ToastNotAvailable();
        else if (action == "panel") UIPanelManager.Instance.PushPanel(argument);
        else if (action == "webview") WebViewPanel.PushPanel(argument);
        else DebugTool.D("Unknown URI", context);
    }
}
