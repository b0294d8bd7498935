namespace Lumo.Character;

/// <summary>The JSON form of a colour with channels above 1.</summary>
public class LumoColor(float r, float g, float b, float a)
{
    public float r = r, g = g, b = b, a = a;

    public LumoColor() : this(0, 0, 0, 0)
    {
    }

    public Color ToColor() => new(r, g, b, a);

    public string ToJsonString() => JsonText.Write(this);
}
