using System.Text.RegularExpressions;

namespace Lumo;

public partial class RegexManager
{
    public bool IsPhone(string text) => Phone().IsMatch(text);

    [GeneratedRegex(@"^[1]+[3,5]+\d{9}")]
    private static partial Regex Phone();
}
