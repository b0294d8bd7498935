using Lumo.App;
using Lumo.App.Panel;
using Lumo.App.Produce;
using Lumo.Character;

namespace Lumo.Benchmarks;

/// <summary>From the tap on the home screen's door to the world until the own avatar walks there.</summary>
sealed class EnterRun : ITimedRun
{
    const int Runs = 5;
    const double Longest = 3000, RestSeconds = 3;
    const string Tap = "tap", Uncovered = "walking, nothing covers the map", Plain = "somebody stands in plain clothes";

    public string Name => "enter";

    public string About => "from the tap that leads into the shared world until one walks there, and until all others are "
        + "dressed. Publish it with -p:PublishReadyToRun=true, as ./lumo is";

    static IEnumerable<LumoCharaCon?> People => WorldManager.Instance.Players.Select(player =>
        CharacterManager.Instance.GetController((long)player.playerInfo.Id).OrNull());

    public bool Run(string[] arguments)
    {
        if (WholeProgram.IsInside(arguments, Watch)) return true;
        var moments = WholeProgram.Run(Name, Runs);
        WholeProgram.Report(moments, since: Tap);
        return Bench.Report("in plain clothes", moments.Count(moment => moment.Name == Plain), "", 0)
            & Bench.Report("walking in", WholeProgram.Between(moments, Tap, Uncovered), "ms", Longest);
    }

    static async Task Watch()
    {
        await Wait.Until(() => WholeProgram.IsHome && CharacterManager.Instance.GetController().OrNull() is { IsLoading: false });
        await Wait.Seconds(RestSeconds);
        WholeProgram.Note(Tap);
        WatchClothes().Forget();
        await new ScriptDriver().Play("tap worldButton");
        await Wait.Until(() => WorldManager.Instance.MapId != 0);
        WholeProgram.Note("the map stands");
        await Wait.Until(() => UIPanelManager.Instance is { PanelChanging: false } panels
            && panels.GetCurrentPanelName() == ScreenName.WorldMainPanel);
        WholeProgram.Note("its screen can be used");
        await Wait.Until(() => SceneObject.First<MapLoadingDialog>() == null);
        WholeProgram.Note(Uncovered);
        await Wait.Until(() => People.All(avatar => avatar.OrNull() is { IsLoading: false }));
        WholeProgram.Note("everybody is there");

        // Or the next start would ask whether to go back there.
        await LumoNetworkManager.Instance.ExitWorld();
    }

    static async Task WatchClothes()
    {
        await Wait.Until(() => People.Any(avatar => avatar.OrNull() is { PrepareFinish: true, IsLoading: true }));
        WholeProgram.Note(Plain);
    }
}
