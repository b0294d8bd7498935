namespace Orvin.Foundation.Common;

public static class TypeHash<T>
{
    public static readonly int Hash = TypeCache<T>.Type.GetHashCode();
}
