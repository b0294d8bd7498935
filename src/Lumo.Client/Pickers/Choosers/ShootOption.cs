using Lumo.App.Data;

namespace Lumo.App.CreatePanel;

/// <summary>The kinds of things to shoot with, as links and openers name them.</summary>
static class ShootOption
{
    /// <summary>The kind of list, and the server's name of its tabs. An unknown option means backgrounds.</summary>
    public static (UIScrollView List, string Tabs) KindOf(string option)
    {
        var (list, tabs) = option switch
        {
            "actions" => ("MotionList", CurrentCellData.motion),
            "camera" => ("ShotList", CurrentCellData.shot),
            "effect" => ("EffectList", CurrentCellData.effect),
            _ => ("BackgroundList", CurrentCellData.background)
        };
        return (Assets.Load<UIScrollView>("UICells/" + list)!, tabs);
    }
}
