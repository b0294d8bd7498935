namespace Lumo;

public class LumoCanvasScaler : CanvasScale
{
    /// <summary>Applies a changed reference at once, for a canvas that is drawn within the same frame.</summary>
    public void ForceHandle() => Apply();
}
