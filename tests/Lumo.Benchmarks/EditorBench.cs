using Lumo.App;
using Lumo.App.Data;
using Lumo.AssetBundles;
using Lumo.Character;
using Lumo.Server;

namespace Lumo.Benchmarks;

/// <summary>A user whose avatar stands on the stage, ready to be changed.</summary>
static class EditorBench
{
    const string Default = "cf_toon_default_character_config";

    public static CharacterAssetController Avatar => CharacterManager.Instance.SelfAssetController!;

    /// <summary>Everything that there is to wear belongs to the user.</summary>
    public static void Begin(LumoServer server)
    {
        AssetManager.Instance.contentUrl = "https://assets.lumo.test/<platform>/";
        AssetManager.Instance.SetLastCheckTime(DateTimeOffset.UtcNow.ToUnixTimeMilliseconds());
        var outfit = File.ReadAllText(Path.Combine(ContentFolders.Source, "avatar", "outfits", Default + ".json"));
        var (id, token) = server.Switches.SignIn("13800000001", "Mira", outfit);
        var (backend, pieces) = (server.Backend, server.Backend.Wardrobe.Lists.SelectMany(list => list));
        backend.Db.Write(sql =>
        {
            foreach (var piece in pieces) backend.Belongings.Grant(sql, id, piece.Id, "test");
        });

        Prefs.Set(LocalDataStore.UserIdKey, $"{id}");
        Prefs.Set(LocalDataStore.UserTokenKey, token);
        ClientBench.Finish(DataManager.Instance.Login());
        ClientBench.Finish(BackgroundChangeControl.Instance.LoadDefaultLight());
        ClientBench.Finish(CharacterManager.Instance.CreatePlayer(
            id, Vector3.Zero, DataManager.Instance.GetCurrentCharacterConfig()));
    }
}
