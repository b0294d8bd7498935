namespace Lumo.Server.Catalogue;

internal enum Language { Chinese, English }

internal static class Languages
{
    /// <summary>People write in one language; what residents say is there in Chinese too.</summary>
    public static string Choose(this Language language, string text, object chinese) =>
        language == Language.Chinese && chinese is string translated ? translated : text;
}
