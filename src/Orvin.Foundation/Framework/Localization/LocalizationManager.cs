/*
 * Loads the texts of one language at a time and answers lookups from them. OnInit settles the
 * language and loads its texts through SetLanguage_internal; a later SetLanguage takes the same
 * path and then raises OnLanguageChangeEvent, on which components such as AbstractLocaleComponent
 * read their text again. Every GetText goes through GetRawText, then fills in arguments if there
 * are any, and replaces the global values last. Until texts are loaded, and again after OnDestroy,
 * each key counts as unknown and reads as empty.
 */
using Cysharp.Text;
using Orvin.Framework.Config;

namespace Orvin.Framework.Localization;

/// <summary>Holds the texts of the current language. <see cref="Locale"/> is the short way to them.</summary>
[RequireModule(typeof(ConfigManager))]
public class LocalizationManager : AppModuleSingleton<LocalizationManager, LocalizationConfig>
{
    public const string GlobalValueFlag = "$";

    /// <summary>
    /// Keyed by the flagged name, such as "$key$". The order matters: ApplyGlobalValues replaces in
    /// the order in which names were first set, and setting a name again keeps its place.
    /// </summary>
    readonly OrderedDictionary<string, string> _globalValues = new(16);
    LocaleConfig? _currentLocaleConfig;

    /// <summary>Raised inside a successful <see cref="SetLanguage"/>, never by the first load.</summary>
    public event Action<LanguageCode>? OnLanguageChangeEvent;

    /// <summary>
    /// The language that was asked for. The loaded texts may be those of the default language, when
    /// the config has no record of this one.
    /// </summary>
    public LanguageCode CurrentLanguage { get; private set; } = LanguageCode.Unknown;

    /// <summary>
    /// False for the current language, and when the texts cannot be loaded; the language counts as chosen even then.
    /// </summary>
    public bool SetLanguage(LanguageCode language)
    {
        if (language == CurrentLanguage)
        {
            Logger.LogWarning("Cant set the same language....");
            return false;
        }

        CurrentLanguage = language;
        // Before initialisation has succeeded the choice is only recorded: OnInit loads its texts,
        // and no event is raised.
        if (InitState != ActionState.Success)
        {
            Logger.LogInfo("Init not success but Set Language Success:{0}", language);
            return true;
        }

        if (!SetLanguage_internal()) return false;
        Logger.LogInfo("Set Language Success:{0}", language);
        RaiseLanguageChange(language);
        return true;
    }

    /// <summary>From now on "$key$" reads as the value in every text, also inside arguments.</summary>
    public void SetGlobalValue(string key, string value) =>
        _globalValues[GlobalValueFlag + key + GlobalValueFlag] = value;

    /// <summary>
    /// True also for a key whose text is empty, since only a missing entry gives null.
    /// </summary>
    public bool HasKey(string key) => Find(key) is not null;

    /// <summary>Empty, with a warning, for an unknown key.</summary>
    public string GetRawText(string key)
    {
        if (Find(key) is { } text) return text;
        Logger.LogWarning("Cant Find the locale text:{0}", key);
        return "";
    }

    /// <summary>Without arguments placeholders and braces stay as they are.</summary>
    public string GetText(string key) => ApplyGlobalValues(GetRawText(key));

    /// <summary>
    /// Arguments go in before the global values. So "$key$" inside an argument is replaced too,
    /// while braces inside a global value are never read as placeholders.
    /// </summary>
    public string GetText<T1>(string key, T1 a) => ApplyGlobalValues(ZString.Format(GetRawText(key), a));

    public string GetText<T1, T2>(string key, T1 a, T2 b) => ApplyGlobalValues(ZString.Format(GetRawText(key), a, b));

    public string GetText<T1, T2, T3>(string key, T1 a, T2 b, T3 c) =>
        ApplyGlobalValues(ZString.Format(GetRawText(key), a, b, c));

    public string GetText<T1, T2, T3, T4>(string key, T1 a, T2 b, T3 c, T4 d) =>
        ApplyGlobalValues(ZString.Format(GetRawText(key), a, b, c, d));

    public string GetText<T1, T2, T3, T4, T5>(string key, T1 a, T2 b, T3 c, T4 d, T5 e) =>
        ApplyGlobalValues(ZString.Format(GetRawText(key), a, b, c, d, e));

    public string GetText<T1, T2, T3, T4, T5, T6>(string key, T1 a, T2 b, T3 c, T4 d, T5 e, T6 f) =>
        ApplyGlobalValues(ZString.Format(GetRawText(key), a, b, c, d, e, f));

    public string GetText<T1, T2, T3, T4, T5, T6, T7>(string key, T1 a, T2 b, T3 c, T4 d, T5 e, T6 f, T7 g) =>
        ApplyGlobalValues(ZString.Format(GetRawText(key), a, b, c, d, e, f, g));

    public string GetText<T1, T2, T3, T4, T5, T6, T7, T8>(string key, T1 a, T2 b, T3 c, T4 d, T5 e, T6 f, T7 g, T8 h) =>
        ApplyGlobalValues(ZString.Format(GetRawText(key), a, b, c, d, e, f, g, h));

    protected override async Task<bool> OnInit()
    {
        // The base goes first; nothing is loaded here unless it succeeds.
        if (!await base.OnInit()) return false;
        // Unknown means that nobody has chosen yet, so an earlier SetLanguage wins over the
        // language of the device.
        if (CurrentLanguage == LanguageCode.Unknown) CurrentLanguage = LanguageCodes.System;
        if (!SetLanguage_internal()) return false;
        Logger.LogInfo("Init Language Success:{0}", CurrentLanguage);
        return true;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        _globalValues.Clear();
        _currentLocaleConfig = null;
    }

    static LocaleConfig? LoadLocaleConfig(ConfigMetaData meta) =>
        ConfigManager.Instance.LoadConfigData<LocaleConfig>(meta.GetConfigPath(), meta.ConfigDataType);

    bool SetLanguage_internal()
    {
        // Without a record for this or the default language the texts loaded before stay in use.
        if (Config?.GetLanguageInfo(CurrentLanguage)?.ConfigInfo is not { } meta)
        {
            Logger.LogCritical("Cant Find  LanguageInfo in Config:{0}", CurrentLanguage);
            return false;
        }

        // Assigned even when loading fails, so the former texts are dropped then and every lookup
        // comes back empty.
        _currentLocaleConfig = LoadLocaleConfig(meta);
        if (_currentLocaleConfig is null) Logger.LogCritical("Cant Find  LocaleConfig:{0}", meta.ConfigName);
        return _currentLocaleConfig is not null;
    }

    /// <summary>One failing subscriber must not leave the other labels in the old language.</summary>
    void RaiseLanguageChange(LanguageCode language)
    {
        // Walks the list as it was at the start: a subscriber that leaves during the loop may
        // still be called. Without subscribers the loop does nothing.
        foreach (var handler in Delegate.EnumerateInvocationList(OnLanguageChangeEvent))
        {
            try
            {
                handler(language);
            }
            catch (Exception e)
            {
                EngineLog.Exception(e);
            }
        }
    }

    string? Find(string? key) => key is null ? null : _currentLocaleConfig?.TextDictionary?.GetValueOrDefault(key);

    string ApplyGlobalValues(string text)
    {
        // One pass in order, so a value may itself contain a name that was first set later, and
        // that is replaced as well; one set earlier stays as written.
        foreach (var (name, value) in _globalValues) text = text.Replace(name, value);
        return text;
    }
}
