using System.Buffers;

namespace Lumo.App.Tool;

/// <summary>Texts that name users.</summary>
public class FoundUserTool : Singleton<FoundUserTool>
{
    const string RareSign = "𧘇";

    static readonly SearchValues<char> NotInNames =
        SearchValues.Create("!\"#$%&'()*+,./:;<=>?@[]^{|}~`！＼“‘’＃％＆·（）＊，。／；：《》？【】｛｝｜～＠¥＄￥…＾｀");

    /// <summary>
    /// Whether a text may be a name: not empty, and no punctuation but backslash, hyphen and underscore.
    /// </summary>
    public bool ContentIsStandard(string? content) =>
        !string.IsNullOrEmpty(content) && !content.AsSpan().ContainsAny(NotInNames) && !content.Contains(RareSign);
}
