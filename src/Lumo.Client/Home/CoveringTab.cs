namespace Lumo.App.Panel;

/// <summary>A tab that fills the screen. The stage rests behind it, and the panel stack does the sliding.</summary>
public abstract class CoveringTab : MainPanelBase
{
    public override void OnPanelActivate()
    {
        Clock.TargetFps = GraphicSettingsManager.Instance.maxFramerate;
        StageView.Hide(withAvatar: true);
    }

    /// <summary>The tab was chosen while it was showing already.</summary>
    public abstract void Refresh();
}
