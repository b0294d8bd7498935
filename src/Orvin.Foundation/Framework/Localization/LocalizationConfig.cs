using Orvin.Framework.Config;

namespace Orvin.Framework.Localization;

/// <summary>A language and the file that holds its texts.</summary>
[Serializable]
public class LanguageInfo
{
    public LanguageCode Language;
    public ConfigMetaData ConfigInfo = new(typeof(LocaleConfig), lockType: true);
}

/// <summary>The supported languages.</summary>
public class LocalizationConfig : AbstractContextConfig, IConfigParent
{
    public LanguageCode DefaultLanguage = LanguageCode.ChineseSimplified;
    public LanguageInfo[]? LanguageInfos;

    public List<ConfigMetaData>? SubConfigs =>
        LanguageInfos?.Select(info => info?.ConfigInfo).OfType<ConfigMetaData>().ToList();

    /// <summary>The record of the language, else that of the default language.</summary>
    public LanguageInfo? GetLanguageInfo(LanguageCode language) => Find(language) ?? Find(DefaultLanguage);

    LanguageInfo? Find(LanguageCode language) => LanguageInfos?.FirstOrDefault(info => info?.Language == language);
}
