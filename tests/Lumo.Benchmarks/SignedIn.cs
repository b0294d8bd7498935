using Lumo.Desktop;
using Lumo.Server;

namespace Lumo.Benchmarks;

/// <summary>Accounts with name and avatar, and what an earlier run of the program would have stored for them.</summary>
static class SignedIn
{
    /// <summary>Answers the account's id.</summary>
    public static long Prepare(LumoServer server, string data, string phone, string name)
    {
        Profile.Prepare(data);
        var outfit = File.ReadAllText(Path.Combine(
            ContentFolders.Source, "avatar", "outfits", "cf_toon_default_character_config.json"));
        var (id, token) = server.Switches.SignIn(phone, name, outfit);
        using var engine = new Bench(Output.None, options => options.Data = data);
        Prefs.Set("UserAgreement", "1");
        Prefs.Set(LocalDataStore.UserTokenKey, token);
        Prefs.Set(LocalDataStore.UserIdKey, $"{id}");
        Prefs.Save();
        return id;
    }
}
