namespace Lumo;

/// <summary>A button that fills the scene with yellow fog.</summary>
public class FogTest : Component
{
    public Button but;

    protected override void OnStarted() => but.Clicked.Add(() =>
        (Atmosphere.Fog, Atmosphere.FogColor, Atmosphere.FogStart, Atmosphere.FogEnd) = (true, new Color(1, 1, 0), 0, 30));
}
