namespace Lumo.World;

/// <summary>The distances at which a mark shows; its ends are outside.</summary>
readonly record struct WaypointRange(float Min, float Max)
{
    /// <summary>The last part of the range, in which a mark that keeps its strength fades.</summary>
    const float LastPart = 0.2f;

    public bool Holds(float distance) => distance > Min && distance < Max;

    /// <summary>From 1 at the near end to 0 at the far one.</summary>
    public float Fade(float distance) => Holds(distance) ? 1 - Share(distance) : 0;

    public float FadeAtEnd(float distance) =>
        Holds(distance) ? Maths.Clamp01((1 - Share(distance)) / LastPart) : 0;

    /// <param name="distance">Metres.</param>
    /// <param name="grows">Larger from afar, instead of smaller.</param>
    public float Scale(float distance, bool grows) =>
        !Holds(distance) ? 0 : grows ? Share(distance) : 1 - Share(distance);

    float Share(float distance) => (distance - Min) / (Max - Min);
}
