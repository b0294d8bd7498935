namespace Orvin.Foundation.Common;

public static class TypeCache<T>
{
    public static readonly Type Type = typeof(T);
    public static readonly string TypeName = Type.FullName!;
}

public static class TypeHash<T>
{
    public static readonly int Hash = TypeCache<T>.Type.GetHashCode();
}
