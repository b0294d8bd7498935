namespace Lumo;

/// <summary>Shows either the inside or the outside of a house, and both while its door is open.</summary>
public class InOutDisplay : Component
{
    public SceneObject inDisplay, outDisplay;

    /// <summary>How many of the inner triggers are entered.</summary>
    public int inTriggerCount;

    public bool doorisOpen;

    public void inAddTrigger(int n)
    {
        inTriggerCount += n;
        if (!doorisOpen) displaySet();
    }

    public void displaySet() => (inDisplay.Active, outDisplay.Active) = (inTriggerCount > 0, inTriggerCount <= 0);

    public void displayAll() => inDisplay.Active = outDisplay.Active = true;

    public void dooropen(bool open) => doorisOpen = open;
}
