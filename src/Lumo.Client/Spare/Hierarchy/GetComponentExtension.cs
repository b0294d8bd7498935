namespace Lumo;

public static class GetComponentExtension
{
    /// <summary>
    /// For an object that carries a <typeparamref name="T"/> itself: all of them depth first, without the first one.
    /// </summary>
    public static List<T> GetComponentsInRealChildren<T>(this SceneObject obj, bool includeInactive = false)
        where T : class
    {
        List<T> found = [];
        obj.AllInChildren(found, includeInactive);
        if (found.Count > 0) found.RemoveAt(0);
        return found;
    }
}
