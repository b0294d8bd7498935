namespace Lumo;

/// <summary>A button that fills the scene with yellow fog.</summary>
public class FogTest : Component
{
    public Button but;

    protected override void OnStarted() => but.Clicked.Add(TurnFogOn);

    static void TurnFogOn()
    {
        Atmosphere.Fog = true;
        Atmosphere.FogColor = new Color(1, 1, 0);
        Atmosphere.FogStart = 0;
        Atmosphere.FogEnd = 30;
    }
}
