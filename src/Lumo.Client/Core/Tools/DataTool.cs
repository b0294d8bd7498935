using System.Globalization;

namespace Lumo.App.Tool;

public static class DataTool
{
    /// <summary>Every text is accepted; it is the server that refuses words.</summary>
    public static bool conformWithRule(string text) => true;

    /// <summary>The text as it fits into the label, cut between whole characters. The label is not changed.</summary>
    public static string SetTextWithEllipsis(TextGraphic? label, string value)
    {
        if (!label) return value;

        // Blanks at the end of a line take no room, letters do.
        var visible = label.CountThatFits(value.Replace(' ', 'a'), label.Rect.Area.Size);
        var text = new StringInfo(value);
        if (visible >= text.LengthInTextElements) return value;
        return text.SubstringByTextElements(0, Math.Max(visible - 1, 0)) + "…";
    }

    /// <summary>
    /// An independent copy of a record marked <see cref="SerializableAttribute"/> and of all that it refers to.
    /// </summary>
    public static T DeepCopy<T>(T source)
    {
        EngineLog.Info($"source : {source}");
        if (!typeof(T).IsArray && !typeof(T).IsDefined(typeof(SerializableAttribute), inherit: false))
        {
            throw new ArgumentException("Clone的对象必须是可序列化的", nameof(source));
        }

        return (T)new GraphCopier().Copy(source)!;
    }
}
