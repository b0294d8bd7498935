namespace Lumo;

/// <summary>The fonts of each language; a language without a row gets the default ones.</summary>
public class TextFontConfigByLanguage : DataAsset
{
    public BaseRelative defaultSetting = new();
    public List<RelativeTable> relativeTables = [];

    /// <summary>For rich labels.</summary>
    public Font? FindTrueFontAsset(LanguageCode language) => Find(language).fontAsset;

    /// <summary>For plain labels.</summary>
    public Font? FindTrueFont(LanguageCode language) => Find(language).font;

    BaseRelative Find(LanguageCode language) => relativeTables.Find(row => row.language == language) ?? defaultSetting;

    public class BaseRelative
    {
        public Font? fontAsset;
        public Font? font;
    }

    public class RelativeTable : BaseRelative
    {
        public LanguageCode language;
    }
}
