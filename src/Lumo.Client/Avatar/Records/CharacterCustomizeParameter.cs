namespace Lumo.Character;

/// <summary>One shape slider. Editors write only its value.</summary>
public class CharacterCustomizeParameter
{
    public string? name;
    public float value;
    public float min;
    public float max;
}
