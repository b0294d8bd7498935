namespace Lumo;

/// <summary>Marks a text that is meant to stay untranslated.</summary>
public class SkipLocale : Component;
