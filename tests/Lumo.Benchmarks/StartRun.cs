/*
 * Times a signed-in start of the program in two roles. Inside a measured program, Watch notes each
 * moment as it comes; outside, Run collects the moments of several runs and holds the time from
 * the process start to each against its limit.
 */
using Lumo.Character;

namespace Lumo.Benchmarks;

/// <summary>From the start of the process to the own avatar on the home screen.</summary>
sealed class StartRun : ITimedRun
{
    const int Runs = 5;
    const double LongestPicture = 1000, LongestHome = 2000, LongestAvatar = 3000;
    const string Begin = "process", Picture = "first picture", Home = "home screen", Avatar = "own avatar";

    public string Name => "start";

    public string About => "from the start of the program to first picture, home screen and own avatar, signed in. "
        + "Publish it with -p:PublishReadyToRun=true, as ./lumo is";

    /// <summary>
    /// While there is no controller yet the pattern fails, so this answers false and the wait goes
    /// on.
    /// </summary>
    static bool IsOwnThere => CharacterManager.Instance.GetController().OrNull() is { IsLoading: false } own
        && own.Object.Active && AvatarStage.IsComplete();

    public bool Run(string[] arguments)
    {
        if (WholeProgram.IsInside(arguments, Watch)) return true;
        var moments = WholeProgram.Run(Name, Runs);
        WholeProgram.Report(moments, since: Begin);
        // The single & evaluates all three reports, even when an earlier one is over its limit.
        return Bench.Report(Picture, WholeProgram.Between(moments, Begin, Picture), "ms", LongestPicture)
            & Bench.Report(Home, WholeProgram.Between(moments, Begin, Home), "ms", LongestHome)
            & Bench.Report(Avatar, WholeProgram.Between(moments, Begin, Avatar), "ms", LongestAvatar);
    }

    /// <summary>
    /// The waits follow one another, so a moment that comes early is noted only after the one
    /// before it.
    /// </summary>
    static async Task Watch()
    {
        await When(() => App.App.Instance.OrNull()?.loadingPanel.OrNull() != null, Picture);
        await When(() => WholeProgram.IsHome, Home);
        await When(() => IsOwnThere, Avatar);
    }

    /// <summary>It is in the picture when the frame has ended.</summary>
    static async Task When(Func<bool> there, string moment)
    {
        while (!there()) await Wait.FrameEnd();
        await Wait.FrameEnd();
        WholeProgram.Note(moment);
    }
}
