namespace Lumo;

/// <summary>Tells the material of its image the time.</summary>
public class ExternalTimeControl : Component
{
    static readonly int TimeId = Material.PropertyId("_ExternalTime");

    public float scale;

    Image? _image;

    protected override void OnCreated() => _image = Get<Image>();

    protected override void OnFrame() => _image.OrNull()?.Material.OrNull()?.SetFloat(TimeId, (float)Clock.Now * scale);
}
