using System.Globalization;

namespace Lumo.Content.Steps.Worlds;

/// <summary>Writes the clips of a cabin that goes from its own place to another, and back.</summary>
static class Ride
{
    const int Keys = 16;

    /// <summary>Share of the way back on which what is drawn turns round, and then again before it arrives.</summary>
    const float Turn = 0.15f;

    /// <param name="way">To the far station, seen from the near one with its front towards it.</param>
    /// <param name="over">Metres above the near station that it reaches half way.</param>
    /// <param name="drawn">By animals, which go before it on the way back too.</param>
    public static string Graph(Vector2 way, float seconds, float over, bool drawn)
    {
        var there = Enumerable.Range(0, Keys + 1).Select(key => key / (float)Keys).ToList();
        return $"""
            <AnimGraph>
              {Clip("cableA", [0, 1], _ => 0)}{Clip("cableB", [0, 1], _ => 1)}
              {Clip("AToB", there, part => part, arrives: true)}{Clip("BToA", there, part => 1 - part, arrives: true, turns: drawn)}
              <Layer Name="Base Layer">
                <State Name="cableA"/><State Name="cableB"/><State Name="AToB"/><State Name="BToA"/>
              </Layer>
            </AnimGraph>
            """;

        string Clip(string name, List<float> parts, Func<float, float> share, bool arrives = false, bool turns = false) => $"""
            <AnimClip Name="{name}">
              <Curve Of="Node.LocalPosition.Y" Keys="{Curve(parts, part => Height(share(part)))}"/>
              <Curve Of="Node.LocalPosition.Z" Keys="{Curve(parts, part => way.X * Eased(share(part)))}"/>
              {(turns ? $"<Curve Of='Node.LocalAngles.Y' Keys='{Curve([0, Turn, 1 - Turn, 1], part => part is 0 or 1 ? 0 : 180)}'/>" : "")}
              {(arrives ? Text($"<Event At='{seconds}' Call='AnimationEndEvent'/>") : "")}
            </AnimClip>
            """;

        string Curve(List<float> parts, Func<float, float> value) =>
            string.Join(", ", parts.Select(part => Text($"{part * seconds:0.###} {value(part):0.###}")));

        float Height(float share)
        {
            var eased = Eased(share);
            return eased < 0.5f ? 2 * eased * over : Maths.Lerp(over, way.Y, 2 * eased - 1);
        }
    }

    static float Eased(float share) => share * share * (3 - 2 * share);

    static string Text(FormattableString text) => text.ToString(CultureInfo.InvariantCulture);
}
