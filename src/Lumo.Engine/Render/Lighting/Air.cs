namespace Lumo.Engine;

/// <summary>
/// Light, sky and fog of one place, as its scenery was baked with. The model of a stage or map brings its own; of
/// several the newest holds. A sun <see cref="Engine.Light"/> and the fog of <see cref="Atmosphere"/> go before it.
/// </summary>
public class Air : Component
{
    /// <summary>Direction to the sun.</summary>
    public Vector3 Sun { get; set; } = new(0.5f, 0.75f, 0.6f);

    /// <summary>On the lit side of figures.</summary>
    public Color Light { get; set; } = Color.White;

    /// <summary>On their shaded side.</summary>
    public Color Shade { get; set; } = new(0.86f, 0.75f, 0.79f);

    public Color Rim { get; set; } = new(1, 0.97f, 0.94f);

    /// <summary>Multiplies the ground where figures throw their shadows.</summary>
    public Color Shadow { get; set; } = new(0.74f, 0.76f, 0.86f);

    public Color SkyTop { get; set; } = new(0.80f, 0.86f, 0.95f);

    public Color SkyMiddle { get; set; } = new(0.90f, 0.93f, 0.98f);

    public Color SkyLow { get; set; } = new(0.97f, 0.96f, 0.97f);

    public Color FogColor { get; set; } = Color.White;

    public float FogStart { get; set; }

    /// <summary>0: no fog.</summary>
    public float FogEnd { get; set; }

    /// <summary>Lights figures that stand in no place.</summary>
    internal static Air Plain { get; } = new();

    internal static Air? Current
    {
        get
        {
            Air? newest = null;
            foreach (var air in All) newest = air;
            return newest;
        }
    }

    static Roster<Air> All { get; } = new();

    internal override void Entered() => All.Add(this);
}
