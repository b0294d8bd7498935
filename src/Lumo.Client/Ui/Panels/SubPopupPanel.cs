namespace Lumo.App.Panel;

/// <summary>
/// A popup that may hold one child popup open and closes that first. Its exit animation calls
/// <see cref="PopThisSubPanel"/>.
/// </summary>
public abstract class SubPopupPanel : BasePopupPanel
{
    public List<string> subPanels = [];

    /// <summary>The open child; set and cleared by the subclass.</summary>
    public string currentSubPanel = "";

    /// <summary>Runs after a pop that had to close a child first.</summary>
    public Action? finishExtiAnimation;

    /// <summary>It closes by its own decision, and not because its opener took it down.</summary>
    public bool isPop;
    public bool _exit;
    public string thisPanelName = "";

    /// <summary>
    /// Plays the popup's own exit and ends with <see cref="UIPopupPanelManager.OnExitAnimationFinished"/>.
    /// </summary>
    public virtual void PlaySelfExitAnimation(bool isPop) => Popups.OnExitAnimationFinished(this);

    public override void Close()
    {
        isPop = true;
        base.Close();
    }

    /// <summary>Closes the child first.</summary>
    public override void MandatoryExit()
    {
        isPop = true;
        base.MandatoryExit();
    }

    public void PopThisSubPanel(string panelName, bool isPop)
    {
        if (string.IsNullOrEmpty(currentSubPanel)) PlaySelfExitAnimation(isPop);
        else WaitForSubPanelPopped(isPop).Forget();
    }

    /// <summary>Closes the child, then this popup, which is out of sight already and plays no exit.</summary>
    public async Task WaitForSubPanelPopped(bool isPop)
    {
        var child = Popups.FindPanelWithPanelType(currentSubPanel);
        Popups.PopPanel(currentSubPanel);
        while (child != null) await Wait.Frame();

        if (isPop) Loop.Guard(finishExtiAnimation, this);
        Popups.OnExitAnimationFinished(this);
    }
}
