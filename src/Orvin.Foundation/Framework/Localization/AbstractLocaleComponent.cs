namespace Orvin.Framework.Localization;

/// <summary>Shows the text of a key and follows the language while it is enabled.</summary>
public abstract class AbstractLocaleComponent : Component
{
    public string LocaleKey = "";

    LocalizationManager? _followed;

    /// <summary>Call it after changing the key. An empty text leaves the label as it is.</summary>
    public void UpdateLocale()
    {
        var text = Locale.GetText(LocaleKey);
        if (text.Length > 0) SetText(text);
    }

    protected abstract void SetText(string text);

    protected override void OnCreated() => OnEnabled();

    protected override void OnEnabled()
    {
        if (_followed is not null || LocalizationManager.Instance is not { } manager) return;
        _followed = manager;
        UpdateLocale();
        manager.OnLanguageChangeEvent += OnLanguageChange;
    }

    protected override void OnDisabled()
    {
        _followed?.OnLanguageChangeEvent -= OnLanguageChange;
        _followed = null;
    }

    protected override void OnDestroyed() => OnDisabled();

    void OnLanguageChange(LanguageCode language) => UpdateLocale();
}
