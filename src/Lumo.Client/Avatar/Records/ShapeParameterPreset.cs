namespace Lumo.Character;

/// <summary>The value that a preset gives one slider.</summary>
public class ShapeParameterPreset
{
    public int index;
    public float value;
}
