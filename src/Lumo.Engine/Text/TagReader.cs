using System.Globalization;

namespace Lumo.Engine;

/// <summary>
/// How a character looks; no colour means that of the label. The link is an index, -1 outside of links.
/// </summary>
internal readonly record struct TextStyle(Font Font, float Size, Color? Color, bool Italic, bool Struck, int Link);

/// <summary>Follows the tags of a text from left to right.</summary>
internal sealed class TagReader(Font font, float size)
{
    const float LargestSize = 500;

    static readonly Dictionary<string, string> ColorNames = new(StringComparer.OrdinalIgnoreCase)
    {
        ["black"] = "000",
        ["white"] = "FFF",
        ["red"] = "F00",
        ["green"] = "008000",
        ["blue"] = "00F",
        ["yellow"] = "FF0",
        ["orange"] = "FFA500",
        ["purple"] = "800080",
        ["grey"] = "808080",
        ["gray"] = "808080",
        ["cyan"] = "0FF",
        ["magenta"] = "F0F",
        ["brown"] = "A52A2A",
        ["lime"] = "0F0",
        ["lightblue"] = "ADD8E6"
    };

    readonly Stack<Color?> _colors = new([null]);
    readonly Stack<float> _sizes = new([size]);
    readonly Stack<Font> _fonts = new([font]);
    int _bold, _italic, _struck, _link = -1;
    bool _literal;

    public List<string> LinkIds { get; } = [];

    public TextStyle Style =>
        new(_bold > 0 ? Font.Bold : _fonts.Peek(), _sizes.Peek(), _colors.Peek(), _italic > 0, _struck > 0, _link);

    /// <summary>
    /// The length of the tag that begins the text, 0 if it is none. A sprite tag stands for a character.
    /// </summary>
    public int Read(ReadOnlySpan<char> text, out Sprite? sprite)
    {
        sprite = null;
        var end = text[1..].IndexOfAny('<', '>') + 1;
        if (end == 0 || text[end] != '>') return 0;
        var tag = text[1..end];
        var equals = tag.IndexOf('=');
        var name = (equals < 0 ? tag : tag[..equals]).ToString().ToLowerInvariant();
        if (_literal && name != "/noparse") return 0;
        var known = equals < 0 ? Switch(name) : Open(name, tag[(equals + 1)..].Trim('"').ToString(), ref sprite);
        return known ? end + 1 : 0;
    }

    bool Switch(string name)
    {
        var step = name.StartsWith('/') ? -1 : 1;
        switch (name)
        {
            case "b" or "/b":
                _bold = Math.Max(0, _bold + step);
                return true;
            case "i" or "/i":
                _italic = Math.Max(0, _italic + step);
                return true;
            case "s" or "/s":
                _struck = Math.Max(0, _struck + step);
                return true;
            case "noparse" or "/noparse":
                _literal = step > 0;
                return true;
            case "/color":
                return Close(_colors);
            case "/size":
                return Close(_sizes);
            case "/font":
                return Close(_fonts);
            case "/link":
                _link = -1;
                return true;
            default:
                return false;
        }
    }

    bool Open(string name, string value, ref Sprite? sprite)
    {
        switch (name)
        {
            case "color" when ColorOf(value) is { } color:
                _colors.Push(color);
                return true;
            case "size" when SizeOf(value) is { } wanted:
                _sizes.Push(Math.Clamp(wanted, 1, LargestSize));
                return true;
            case "font":
                _fonts.Push(Font.ByName(value).OrNull() ?? _fonts.Peek());
                return true;
            case "link":
                _link = LinkIds.Count;
                LinkIds.Add(value);
                return true;
            case "sprite" when int.TryParse(value, out var number):
                sprite = StyleFolder.InlineSprite(number);
                return true;
            default:
                return false;
        }
    }

    static Color? ColorOf(string value)
    {
        var digits = value.StartsWith('#') ? value[1..] : ColorNames.GetValueOrDefault(value, "");
        return Color.TryHex(digits, out var color) ? color : null;
    }

    /// <summary>In per cent of the label's size, with a sign as a difference to it, or as it stands.</summary>
    float? SizeOf(string value)
    {
        var parsed = float.TryParse(value.TrimEnd('%'), NumberStyles.Float, CultureInfo.InvariantCulture, out var n);
        if (!parsed || !float.IsFinite(n)) return null;
        if (value.EndsWith('%')) return size * n / 100;
        return value[0] is '+' or '-' ? size + n : n;
    }

    static bool Close<T>(Stack<T> stack)
    {
        if (stack.Count > 1) stack.Pop();
        return true;
    }
}
