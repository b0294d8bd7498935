namespace Orvin.Foundation.Common;

public static class TypeCache<T>
{
    public static readonly Type Type = typeof(T);
    public static readonly string TypeName = Type.FullName!;
}
