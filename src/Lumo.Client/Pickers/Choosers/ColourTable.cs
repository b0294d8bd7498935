namespace Lumo.App.CreatePanel;

/// <summary>
/// Colours a picture as a filter would. The table is a strip of squares, one for each step of blue, with red to the right
/// and green downwards.
/// </summary>
static class ColourTable
{
    /// <param name="rgba">The picture; it stays as it is.</param>
    /// <param name="colours">The pixels of the table.</param>
    /// <param name="steps">Its height.</param>
    /// <param name="share">How strongly it acts, 0 to 1.</param>
    public static byte[] Apply(byte[] rgba, byte[] colours, int steps, float share)
    {
        byte[] result = [.. rgba];
        for (var i = 0; i < rgba.Length; i += 4)
        {
            var color = new Vector3(rgba[i], rgba[i + 1], rgba[i + 2]);
            var wanted = Mix(color / 255 * (steps - 1));
            var mixed = Vector3.Lerp(color, wanted, share);
            (result[i], result[i + 1], result[i + 2]) = ((byte)mixed.X, (byte)mixed.Y, (byte)mixed.Z);
        }

        return result;

        // Between the eight neighbours, or the picture would fall into bands.
        Vector3 Mix(Vector3 place)
        {
            var low = new Vector3(MathF.Floor(place.X), MathF.Floor(place.Y), MathF.Floor(place.Z));
            var part = place - low;
            var sum = Vector3.Zero;
            for (var corner = 0; corner < 8; corner++)
            {
                var (r, g, b) = (corner & 1, corner >> 1 & 1, corner >> 2);
                var weight = (r == 1 ? part.X : 1 - part.X) * (g == 1 ? part.Y : 1 - part.Y) * (b == 1 ? part.Z : 1 - part.Z);
                if (weight > 0) sum += weight * At((int)low.X + r, (int)low.Y + g, (int)low.Z + b);
            }

            return sum;
        }

        // Rows of pixels begin at the bottom.
        Vector3 At(int red, int green, int blue)
        {
            var at = ((steps - 1 - green) * steps * steps + blue * steps + red) * 4;
            return new(colours[at], colours[at + 1], colours[at + 2]);
        }
    }
}
