namespace Lumo.Content.Steps.Stage;

/// <summary>What a line of filters.txt does to a colour.</summary>
sealed class ColorGrade(TableLine line)
{
    static readonly Vector3 Luma = new(0.3f, 0.59f, 0.11f), Haze = new(0.92f, 0.9f, 1);

    readonly float _bright = line.Float("bright", 0), _contrast = line.Float("contrast", 0);
    readonly float _warm = line.Float("warm", 0), _pink = line.Float("pink", 0), _saturation = line.Float("sat", 0);
    readonly float _fade = line.Float("fade", 0), _mono = line.Float("mono", 0);
    readonly (Vector3 Color, float Share) _shadow = Tone(line, "shadow"), _light = Tone(line, "light");
    readonly Vector3[] _duo = Array.ConvertAll(line.Text("duo", "#000000,#FFFFFF").Split(','), hex => Rgb(line, hex));

    public Vector3 Apply(Vector3 color)
    {
        color = Power(color, 1 / (1 + _bright * 2.2f));
        color = Clamp(color * (Vector3.One + _warm * new Vector3(0.55f, 0, -0.75f)
            + _pink * new Vector3(0.25f, -0.45f, 0.25f)));
        color += _contrast * 2.25f * color * (Vector3.One - color) * (2 * color - Vector3.One);

        var grey = Vector3.Dot(color, Luma);
        color = Toned(Saturated(color, grey), grey);
        color = Vector3.Lerp(color, Vector3.Lerp(_duo[0], _duo[^1], Vector3.Dot(color, Luma)), _mono);
        return Clamp(Vector3.Lerp(color, Haze * (Vector3.One - color) + color * 0.97f, _fade));
    }

    static (Vector3, float) Tone(TableLine line, string option) => line.Text(option, "#000000,0").Split(',') switch
    {
        [var color, var share] => (Rgb(line, color), line.Parse<float>(share)),
        _ => throw line.Fault($"'{option}=' takes a colour and a share"),
    };

    static Vector3 Rgb(TableLine line, string hex) => Color.TryHex(hex.TrimStart('#'), out var color)
        ? new(color.R, color.G, color.B)
        : throw line.Fault($"'{hex}' is not a colour");

    static Vector3 Clamp(Vector3 color) => Vector3.Clamp(color, Vector3.Zero, Vector3.One);

    static Vector3 Power(Vector3 color, float power) =>
        new(MathF.Pow(color.X, power), MathF.Pow(color.Y, power), MathF.Pow(color.Z, power));

    static float Ramp(float from, float to, float value)
    {
        var share = Maths.Clamp01((value - from) / (to - from));
        return share * share * (3 - 2 * share);
    }

    // Skin keeps most of its colour, and what is strong already gains less.
    Vector3 Saturated(Vector3 color, float grey)
    {
        var skin = Ramp(0, 0.18f, color.X - color.Y) * Ramp(0, 0.12f, color.Y - color.Z);
        var strength = Math.Max(color.X, Math.Max(color.Y, color.Z)) - Math.Min(color.X, Math.Min(color.Y, color.Z));
        var change = _saturation * (1 - 0.55f * skin) * (_saturation > 0 ? 1 - 0.4f * strength : 1);
        return Clamp(Vector3.Lerp(new(grey), color, 1 + change));
    }

    Vector3 Toned(Vector3 color, float grey)
    {
        var lifted = Vector3.One - (Vector3.One - color) * (Vector3.One - _shadow.Color * 0.62f);
        color = Vector3.Lerp(color, lifted, (1 - Ramp(0.05f, 0.62f, grey)) * _shadow.Share);
        return Vector3.Lerp(color, Power(color, 0.9f) * _light.Color, Ramp(0.35f, 1, grey) * _light.Share);
    }
}
