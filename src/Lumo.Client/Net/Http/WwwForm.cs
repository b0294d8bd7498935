using System.Collections;

namespace Lumo;

/// <summary>
/// The fields of a posted form, in order, duplicates and empty ones included: <c>new WwwForm { { "id", 7 } }</c>.
/// </summary>
public sealed class WwwForm : IEnumerable<KeyValuePair<string, string>>
{
    readonly List<KeyValuePair<string, string>> _fields = [];

    public void Add<T>(string name, T value) => _fields.Add(new(name, HttpParam.ToText(value)));

    public IEnumerator<KeyValuePair<string, string>> GetEnumerator() => _fields.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>Names only: values may be secrets.</summary>
    public override string ToString() => string.Join(',', _fields.Select(field => field.Key));
}
