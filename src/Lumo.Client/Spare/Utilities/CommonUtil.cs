namespace Utilities;

public abstract class CommonUtil : Lumo.CommonOperations
{
    /// <summary>The records by the value of a field, which is exactly of the key's type.</summary>
    public static Dictionary<TKey, TValue> ConverseListToDictionary<TKey, TValue>(List<TValue> list, string keyName)
        where TKey : notnull =>
        ByField<TKey, TValue>(list, keyName, type => type == typeof(TKey));
}
