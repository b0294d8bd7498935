/*
 * Applies everything a shoot offers to an offscreen stage and looks for what goes wrong. Run
 * fetches the offers page by page from the bench's server and passes the same list to Round twice.
 * Round counts as faults the offers that cannot be applied, an almost empty picture, logged
 * errors, and asset bundles held more often than before. The run passes if there are no faults,
 * the second round adds little memory, and there was at least one offer.
 */
using System.Diagnostics;
using System.Text.Json.Nodes;
using Lumo.App;
using Lumo.App.Command;
using Lumo.App.CreatePanel;
using Lumo.App.Data;
using Lumo.App.Produce;
using Lumo.AssetBundles;
using static Lumo.CameraDirector;

namespace Lumo.Benchmarks;

/// <summary>Everything that the pickers of a shoot offer, each applied as a tap would, and twice over.</summary>
sealed class OffersRun : ITimedRun
{
    /// <summary>
    /// Twenty frames of a thirtieth make two thirds of a second for each offer.
    /// </summary>
    const int FramesEach = 20, PageSize = 25;
    const double EmptyShare = 0.97, MegabytesMore = 60;

    /// <summary>
    /// Filled by the log handler and emptied after each offer. An error logged between two offers
    /// is therefore put down to the later one.
    /// </summary>
    readonly List<string> _errors = [];
    int _faults;

    public string Name => "offers";

    public string About => "every background, motion, shot, effect, filter, sticker and piece of music that a shoot offers";

    static HttpManager Http => HttpManager.Instance;

    /// <summary>
    /// Builds a new dictionary at each call, so Round can keep one and compare it with a later one.
    /// </summary>
    static Dictionary<string, int> Held => AssetManager.Instance.loadedBundleRefernceTable
        .Where(bundle => !bundle.Key.name.Contains("json")).ToDictionary(bundle => bundle.Key.name, bundle => bundle.Value.Count);

    public bool Run(string[] arguments)
    {
        using var bench = new ClientBench(Output.Offscreen, pictureHeight: 468);
        EngineLog.Written += (kind, text) =>
        {
            if (kind >= LogKind.Error) _errors.Add(text);
        };
        EditorBench.Begin(bench.Server);
        CommandManager.Instance.Init();
        SetStage();

        var offers = Fetch(CurrentCellData.background).Concat(Fetch(CurrentCellData.motion))
            .Concat(Fetch(CurrentCellData.shot)).Concat(Fetch(CurrentCellData.effect)).Concat(Fetch(CurrentCellData.music))
            .ToList();
        foreach (var kind in offers.GroupBy(offer => (AssetInfluenceType)offer.assetType))
            Bench.Report($"{kind.Key}", kind.Count(), "");

        // The first round also fills the caches.
        var before = Round(offers);
        var after = Round(offers);
        // Both figures are reported whatever the first one says, and only then is an empty list of
        // offers refused.
        return Bench.Report("memory of a further round", after - before, "MB", MegabytesMore)
            & Bench.Report("faults", _faults, "", limit: 0) && offers.Count > 0;
    }

    static void SetStage()
    {
        BackgroundChangeControl.Instance.ChangeDefaultLightRole();
        CameraDirector.Instance.SetCameraStatus(CameraStatus.Produce, 0);
        Frames(FramesEach);
    }

    static void Frames(int count)
    {
        for (; count > 0; count--) Loop.Step(1 / 30f);
    }

    /// <summary>
    /// The work may need frames to go on, so they are stepped until it ends. GetResult then throws
    /// the work's own exception if it failed.
    /// </summary>
    static T Finish<T>(Task<T> work)
    {
        if (!Loop.StepUntil(() => work.IsCompleted, 60)) throw new TimeoutException("Something hangs.");
        return work.GetAwaiter().GetResult();
    }

    static List<ProduceAssetModel> Fetch(string category)
    {
        List<ProduceAssetModel> found = [];
        foreach (var tab in JsonText.Read<List<TabData>>(Finish(Http.GetCreationTabs(category)).data!)!)
        {
            // A full page means that another may follow: 60 offers come as 25, 25 and 10, while 50
            // need a third, empty page to end the loop.
            for (var (page, count) = (1, PageSize); count == PageSize; page++)
            {
                var offers = Page(category, tab.listName, page);
                found.AddRange(offers);
                count = offers.Count;
            }
        }

        return found;
    }

    /// <summary>
    /// Motions and music come wrapped in a "data" field, the other categories as a bare list. All
    /// become the same model, so Round need not tell them apart.
    /// </summary>
    static List<ProduceAssetModel> Page(string category, string list, int page)
    {
        if (category == CurrentCellData.motion)
            return Read<ActionMetaData>(Data(Http.GetCreationAction(list, page, PageSize))).ConvertAll(
                motion => new MotionAsset(motion).ToModel());
        if (category == CurrentCellData.music)
            return Read<MusicData>(Data(Http.CreatePanelMusic(list, page, PageSize))).ConvertAll(
                piece => piece.ToAsset().ToModel());
        return Read<CreateAMD_CommonData>(Finish(Http.GetCreationList(list, page, PageSize)).data!).ConvertAll(
            offer => offer.ToModel());

        // Without "data" the result is an empty list, which also ends the paging in Fetch.
        static string Data(Task<ResultWithCodeAndData<string>> reply) =>
            JsonNode.Parse(Finish(reply).data!)!["data"]?.ToJsonString() ?? "[]";

        static List<T> Read<T>(string json) => JsonText.Read<List<T>>(json)!;
    }

    /// <summary>The share of the picture that has its most frequent colour.</summary>
    static double Emptiness()
    {
        var picture = Screen.Capture();
        var pixels = picture.ReadPixels();
        EngineObject.Destroy(picture);
        // Keeps the upper four bits of each channel, which makes 16 * 16 * 16 = 4096 colours: 255,
        // 128, 0 falls to 15 * 256 + 8 * 16 = 3968. Shades that lie close together mostly count as
        // one, and the fourth byte is ignored.
        var colours = new int[4096];
        for (var i = 0; i + 3 < pixels.Length; i += 4)
            colours[(pixels[i] >> 4 << 8) | (pixels[i + 1] >> 4 << 4) | (pixels[i + 2] >> 4)]++;
        return colours.Max() / (pixels.Length / 4.0);
    }

    /// <summary>
    /// Unused assets and garbage go first, so that the two rounds are compared by what is really
    /// kept.
    /// </summary>
    static double Memory()
    {
        Finish(Done(Assets.ReleaseUnused()));
        GC.Collect();
        using var process = Process.GetCurrentProcess();
        return process.WorkingSet64 / 1048576.0;
    }

    /// <summary>
    /// Gives a plain task a result, as Finish takes only tasks that have one.
    /// </summary>
    static async Task<bool> Done(Task work)
    {
        await work;
        return true;
    }

    /// <summary>Applies each, puts the stage back, and answers the megabytes that the program then holds.</summary>
    double Round(List<ProduceAssetModel> offers)
    {
        var held = Held;
        foreach (var offer in offers)
        {
            if (!Finish(ProduceAssetManager.Instance.ParseProduceCell(offer))) Fault(offer, "cannot be applied");
            Frames(FramesEach);
            if (Emptiness() > EmptyShare) Fault(offer, "leaves an empty stage");
            foreach (var error in _errors) Fault(offer, error);
            _errors.Clear();

            // They lie over each other, and nobody has fifty at once.
            if ((AssetInfluenceType)offer.assetType is AssetInfluenceType.EffectFont or AssetInfluenceType.EffectImage)
                StickersControl.Instance.ClearAll();
        }

        // The stage is set again after tidying, as it was before the round, so that both counts of
        // held bundles are taken in the same state.
        Finish(Done(StageTidying.Tidy(StageParts.All)));
        SetStage();
        // A bundle that was not held before counts as zero, so one that is new and still held is a
        // fault too.
        foreach (var (name, count) in Held.Where(bundle => bundle.Value > held.GetValueOrDefault(bundle.Key)))
        {
            Console.WriteLine($"{name} is still held {count} times");
            _faults++;
        }

        return Memory();
    }

    void Fault(ProduceAssetModel offer, string what)
    {
        Console.WriteLine($"{offer.assetAddress}: {what}");
        _faults++;
    }
}
