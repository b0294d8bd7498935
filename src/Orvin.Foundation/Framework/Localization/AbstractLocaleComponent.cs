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

    /// <summary>It listens for life: list cells are switched all the time, and joining an event allocates.</summary>
    protected override void OnEnabled()
    {
        if (LocalizationManager.Instance is not { } manager) return;
        if (_followed is null) manager.OnLanguageChangeEvent += OnLanguageChange;
        _followed = manager;
        UpdateLocale();
    }

    protected override void OnDestroyed() => _followed?.OnLanguageChangeEvent -= OnLanguageChange;

    void OnLanguageChange(LanguageCode language)
    {
        if (Running) UpdateLocale();
    }
}
