namespace Lumo;

public class HideShowButtons : Component
{
    public SceneObject buttons;

    /// <summary>What the next press of the Tab key makes of them.</summary>
    public bool areVisible;

    protected override void OnFrame()
    {
        if (!Input.KeyDown(Key.Tab)) return;
        buttons.Active = areVisible;
        areVisible = !areVisible;
    }
}
