using Lumo.App;
using Lumo.App.Panel;

namespace Lumo.Benchmarks;

/// <summary>What is open on the screen.</summary>
static class Layers
{
    /// <summary>By their names, from the bottom up.</summary>
    public static List<string> Names =>
    [
        .. UIPanelManager.Instance.Panels.Select(NameOf),
        .. UIPopupPanelManager.Instance.popupPanelRoot.Children.Select(child => child.Object.Get<BasePopupPanel>())
            .Where(popup => popup != null && !popup.isPopping).Select(popup => NameOf(popup!)),
        .. Dialogs.Select(NameOf)
    ];

    /// <summary>Those that ask or tell something, and the way to another map.</summary>
    public static IEnumerable<BaseDialog> Dialogs => Covers.Where(dialog => dialog is not (DialogLoading or WaitingMask));

    /// <summary>Whatever lies over the whole screen.</summary>
    public static IEnumerable<BaseDialog> Covers => SceneObject.Find("DialogRoot")!.Node.Children
        .Where(child => child.Object.Active).Select(child => child.Object.Get<BaseDialog>().OrNull()).OfType<BaseDialog>();

    public static string NameOf(Component layer) => layer.Name.Replace("(Clone)", "");
}
