namespace Lumo;

public abstract class CommonUtil : CommonOperations
{
    /// <summary>The records by the value of a field, which is of the key's type or a base of it.</summary>
    public static Dictionary<TKey, TValue> ConverseListToDictionary<TKey, TValue>(List<TValue> list, string keyName)
        where TKey : notnull =>
        ByField<TKey, TValue>(list, keyName, typeof(TKey).IsAssignableTo);
}
