/*
 * Brings a signed-in user to the home tab in English and waits until avatar and camera are ready,
 * so that derived tests can start tapping at once. Begin comes first; BeginAgain restarts the
 * program without signing in anew.
 */
using Lumo.Character;
using Lumo.Server;
using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.Client.Tests;

/// <summary>The whole program, from the home tab into the editors, with Mira's avatar.</summary>
public abstract class WardrobeJourneyTest(bool graphics = false) : AppTest(graphics)
{
    protected static CharacterAssetController Avatar => CharacterManager.Instance.SelfAssetController!;

    /// <summary>
    /// Gives null for a slot in which nothing is worn.
    /// </summary>
    protected static string? Worn(AssetTypeKey slot) =>
        Avatar.GetCharacterSingleUseAssetByKey(slot).OrNull()?.CleanedName;

    protected void Begin()
    {
        HaveSignedIn();
        GoHome();
    }

    protected void BeginAgain()
    {
        Restart();
        GoHome();
    }

    /// <summary>Gives the user pieces of clothing.</summary>
    protected void Grant(params string[] lines)
    {
        var (db, wardrobe) = (Server.Backend.Db, Server.Backend.Wardrobe);
        // Grants all the pieces within a single write, each looked up by its line and entered for
        // the signed-in user.
        db.Write(sql => Array.ForEach(
            lines, line => Server.Backend.Belongings.Grant(sql, Me, wardrobe.Line(line, "").Id, "test")));
    }

    protected IDisposable Fault(string path, Outcome outcome, string value = "") =>
        Server.Switches.Add(new Rule(path, outcome, value));

    void GoHome()
    {
        Settings.Set("language", "en");
        StartApp();
        Reach(ScreenName.MainPanel);
        // The pattern fails on null as well, so the wait also covers the time before the avatar
        // exists.
        Until(() => CharacterManager.Instance.GetController().OrNull() is { PrepareFinish: true }
            && CameraDirector.Instance._status == CameraDirector.CameraStatus.Main);
    }
}
