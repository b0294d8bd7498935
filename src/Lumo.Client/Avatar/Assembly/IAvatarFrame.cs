namespace Lumo.Character;

/// <summary>What walks with the figure, and must know its measures.</summary>
public interface IAvatarFrame
{
    /// <summary>The pace of its walk follows the length of its legs.</summary>
    void SetMovementMultiplier(float legLength);

    void SetCapsuleDimensions(float radius, float height, float center);
}
