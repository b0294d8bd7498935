namespace Utilities;

public static class MathUtil
{
    /// <summary>Cuts towards zero to hundredths.</summary>
    public static float CutPrecision(float value) => value - value % 0.01f;

    /// <summary>Turns clockwise, with y pointing up.</summary>
    public static Vector2 Rotate(Vector2 vector, float degree) =>
        degree == 0 ? vector : Vector2.Transform(vector, Matrix3x2.CreateRotation(-float.DegreesToRadians(degree)));
}
