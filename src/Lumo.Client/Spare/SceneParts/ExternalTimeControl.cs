namespace Lumo;

/// <summary>Tells the material of its image the time.</summary>
public class ExternalTimeControl : Component
{
    static readonly int TimeId = Material.PropertyId("_ExternalTime");

    public float scale;

    Image? image;

    protected override void OnCreated() => image = Get<Image>();

    protected override void OnFrame() => image.OrNull()?.Material.OrNull()?.SetFloat(TimeId, (float)Clock.Now * scale);
}
