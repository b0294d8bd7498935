namespace Lumo;

/// <summary>
/// Gives a rich label the font of the current language, and follows the language while it is enabled.
/// </summary>
public class DependLanguageChangeFontAsset : Component
{
    public RichLabel text;
    public TextFontConfigByLanguage languageConfig;

    LocalizationManager? _followed;

    public void Init()
    {
        StopFollowing();
        _followed = LocalizationManager.Instance;
        ChangeFont(Locale.Language);
        _followed?.OnLanguageChangeEvent += ChangeFont;
    }

    public void ChangeFont(LanguageCode language)
    {
        if (text != null && languageConfig != null) text.Font = languageConfig.FindTrueFontAsset(language);
    }

    protected override void OnEnabled() => Init();

    protected override void OnStarted() => Init();

    protected override void OnDisabled() => StopFollowing();

    protected override void OnDestroyed() => StopFollowing();

    void StopFollowing() => _followed?.OnLanguageChangeEvent -= ChangeFont;
}
