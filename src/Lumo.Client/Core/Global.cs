namespace Lumo.App;

public static class Global
{
    /// <summary>Rounds to so many decimal places, exact halves to the even neighbour.</summary>
    public static float RoundFun(float number, int places)
    {
        var scale = MathF.Pow(10, places);
        return MathF.Round(number * scale, MidpointRounding.ToEven) / scale;
    }
}
