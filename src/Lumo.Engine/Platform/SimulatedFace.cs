namespace Lumo.Engine;

/// <summary>A made-up person before the camera, who blinks, smiles, says a few words and turns a little.</summary>
sealed class SimulatedFace : StandInFace
{
    // Slots of the camera tracker. Where there is a pair, the right one follows the left.
    const int Slots = 56, Blink = 0, BrowsUp = 17, JawOpen = 21, Smile = 27, CheekSquint = 44;

    /// <summary>A tracker in a hand sees a level head from below, as leaning back by this many degrees.</summary>
    const float SeenFromBelow = 10;

    protected override (float[] Weights, Quaternion Head) At(float seconds)
    {
        var weights = new float[Slots];
        var smile = 0.15f + 0.75f * Swell(seconds, every: 9, from: 1, length: 3.5f);
        var talk = Swell(seconds, every: 9, from: 5, length: 3);
        weights[Blink] = weights[Blink + 1] = Swell(seconds, every: 3.7f, from: 2.2f, length: 0.3f);
        weights[Smile] = weights[Smile + 1] = smile;
        weights[CheekSquint] = weights[CheekSquint + 1] = smile * 0.4f;
        weights[BrowsUp] = weights[BrowsUp + 1] = talk * 0.5f;
        weights[JawOpen] = talk * (0.3f + 0.25f * MathF.Sin(seconds * 14));

        var angles =
            new Vector3(4 * MathF.Sin(seconds * 0.9f), 12 * MathF.Sin(seconds * 0.55f), 5 * MathF.Sin(seconds * 0.7f));
        return (weights, Maths.FromAngles(angles + Vector3.UnitX * SeenFromBelow));
    }

    /// <summary>Rises to 1, stays a moment and falls again, once in every period.</summary>
    static float Swell(float seconds, float every, float from, float length)
    {
        var share = (seconds % every - from) / length;
        return share is > 0 and < 1 ? Math.Min(1, 1.4f * MathF.Pow(MathF.Sin(share * MathF.PI), 2)) : 0;
    }
}
