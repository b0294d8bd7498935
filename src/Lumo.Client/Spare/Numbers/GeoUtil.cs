namespace Utilities;

public static class GeoUtil
{
    /// <summary>
    /// Positive when the point lies to the left of the ray, seen from +z. The distance is that from the ray's line.
    /// </summary>
    public static float GetPointSideOfRay(Ray ray, Vector3 point, out float distance)
    {
        var cross = Vector3.Cross(ray.Direction, point - ray.Origin);
        distance = cross.Length();
        return cross.Z;
    }
}
