namespace Lumo;

/// <summary>With how many people the user wants to shoot.</summary>
static class MatchCount
{
    public const int Two = 2, Four = 4;

    const string Key = "MatchCountPreferences";

    public static int Value
    {
        get => Prefs.Int(Key, Four) == Two ? Two : Four;
        set => Prefs.Set(Key, value);
    }
}
