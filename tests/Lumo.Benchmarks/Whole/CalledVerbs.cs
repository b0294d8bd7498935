using System.Globalization;
using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.Payment;
using Lumo.Character;

namespace Lumo.Benchmarks;

/// <summary>Script lines that judge how somebody fares who is called away.</summary>
/// <remarks>
/// <c>remember</c> notes how home is, and <c>unchanged 1</c> waits until it is so again, with one draft more and none lost;
/// takes that were given up before a line <c>called</c> do not count. <c>come PANEL</c> waits for a screen, and does without
/// changes of the avatar when asked. <c>together 3</c> waits until the own avatar stands among so many people, or without a
/// number with anybody, and is seen. <c>told</c> waits for words on the screen since home was remembered, <c>drafted</c> for
/// a draft with this word. <c>home</c> leaves whatever is open.
/// </remarks>
sealed class CalledVerbs
{
    /// <summary>
    /// Metres, or 1 for what has no unit, by which nothing looks different. The camera frames the height of an avatar that
    /// breathes, or has just come down from a stair.
    /// </summary>
    const float Same = 0.1f;

    const float StandingSeconds = 1, ListenSeconds = 0.3f;

    /// <summary>Of one step on the way home, and how many there are at most.</summary>
    const double StepSeconds = 8;

    const int MostSteps = 20;

    /// <summary>Metres between people who stand beside each other, and between the heights of their feet.</summary>
    const float Beside = 3, SameGround = 0.4f;

    /// <summary>Metres between two who do not stand in each other.</summary>
    const float Apart = 0.3f;

    /// <summary>The share of the whole span between hands that nobody holds so for long.</summary>
    const float Spread = 0.95f;

    readonly ScriptDriver _driver;
    readonly List<string> _told = [];
    Dictionary<string, string> _home = [];
    int _drafts, _mostDrafts;

    CalledVerbs(ScriptDriver driver) => _driver = driver;

    static LumoCharaCon? Own => CharacterManager.Instance.GetController();

    static int Drafts => DraftDataManager.Instance.DraftDict.Count;

    string Said => string.Join(" / ", _told.DefaultIfEmpty("nothing"));

    public static void AddTo(ScriptDriver driver)
    {
        var verbs = new CalledVerbs(driver);
        driver.AddVerb("remember", async _ =>
        {
            await verbs.Steadily(WhyNotHome);
            verbs._home = Home();
            verbs._drafts = verbs._mostDrafts = Drafts;
            verbs._told.Clear();
        });
        driver.AddVerb("unchanged", line =>
        {
            var more = line.AtNumber ? (int)line.Number("the new drafts") : 0;
            return verbs.Steadily(() => WhyNotHome() ?? verbs.Change(more));
        });
        driver.AddVerb("called", _ => { verbs._mostDrafts = Drafts; });
        driver.AddVerb("come", line => verbs.Come(line.Word("the screen")));
        driver.AddVerb("home", _ => verbs.GoHome());
        driver.AddVerb("together", line =>
        {
            var people = line.AtNumber ? (int)line.Number("how many") : 0;
            return verbs.Steadily(() => WhyNotTogether(people));
        });
        driver.AddVerb("told", line =>
        {
            var word = line.AtEnd ? "" : line.Word("a word of it");
            return driver.Until(() => verbs._told.Exists(text => text.Contains(word)) ? null
                : $"that has not been said, but {verbs.Said}");
        });
        driver.AddVerb("drafted", line =>
        {
            var word = line.Word("a word of the caption");
            return driver.Until(() => DraftDataManager.Instance.DraftDict.Values.Any(draft => draft.content?.Contains(word) == true)
                ? null : "no draft has these words");
        });
        verbs.Watch().Forget();
    }

    static string? WhyNotHome() =>
        !AppBench.IsHome ? $"{UIPanelManager.Instance.GetCurrentPanelName()} is open, not the home screen"
        : Own.OrNull() is not { IsLoading: false } ? "the avatar is not there"
        : Cover();

    static string? Cover()
    {
        var top = Layers.Covers.LastOrDefault().OrNull() is { } cover ? Layers.NameOf(cover) : Layers.Names[^1];
        return top == UIPanelManager.Instance.GetCurrentPanelName() ? null : $"{top} lies over the screen";
    }

    static string? WhyNotTogether(int people)
    {
        if (UIPanelManager.Instance.PanelChanging) return "the screen changes";
        if (Cover() is { } cover) return cover;
        if (Own.OrNull() is not { IsLoading: false } own) return "the own avatar is not there";
        var others = CharacterManager.Instance.GetControllers().Where(avatar => avatar != own).ToList();
        if (others.Exists(other => other.IsLoading || !other.Get<CullGroup>()!.Ready)) return "somebody is still loading";
        if (others.Append(own).Select(WhyNotPosed).FirstOrDefault(reason => reason != null) is { } pose) return pose;
        if (people > 0 && others.Count != people - 1) return $"{others.Count + 1} people are here";
        var members = LumoNetworkManager.Instance.GetAllPlayerUserIdInRoom();
        var shown = others.ConvertAll(other => other.UserId).Append(own.UserId);
        if (!UserRoom.IsWorld && !members.Order().SequenceEqual(shown.Order()))
            return $"in the room are {string.Join(' ', members)}, and other avatars";
        var near = others.OrderBy(other => Vector3.Distance(other.Node.Position, own.Node.Position)).FirstOrDefault();
        if (!near) return "nobody else is here";

        // On a map people walk about, and nobody needs to read the own name.
        if (UserRoom.IsWorld) return WhyNotSeen(own);
        var way = near.Node.Position - own.Node.Position;
        if (way.Length() > Beside || MathF.Abs(way.Y) > SameGround)
            return $"the avatar stands at {own.Node.Position}, and the nearest other at {near.Node.Position}";
        List<LumoCharaCon> all = [own, .. others];
        var places = all.ConvertAll(avatar => avatar.Node.Position);
        if (places.Exists(place => places.Count(other => Vector3.Distance(place, other) < Apart) > 1)) return "two stand in one place";
        return CharacterBubbleManager.Instance.GetNameHeight(own.UserId) == 0
            ? "the own avatar has no name" : all.Select(WhyNotSeen).FirstOrDefault(reason => reason != null);
    }

    /// <summary>Without a clip the arms stretch out to both sides, as the body was made.</summary>
    static string? WhyNotPosed(LumoCharaCon avatar)
    {
        var (bones, body) = (avatar.assetController!.bodyBoneMap, avatar.assetController.characterBodyInfo);
        if (bones.GetValueOrDefault("Joint_L_Hand").OrNull() is not { } left || bones.GetValueOrDefault("Joint_R_Hand").OrNull() is not { } right)
            return $"{avatar.UserId} has no hands";
        return Vector3.Distance(left.Position, right.Position) < Spread * (body.ShoulderWidth + 2 * body.ArmLength) ? null
            : $"{avatar.UserId} holds the arms out, in {avatar.animationController!.animator.Shown().OrNull()?.Name ?? "no clip"}";
    }

    static string? WhyNotSeen(LumoCharaCon avatar)
    {
        var chest = avatar.Node.Position + Vector3.UnitY * 0.7f * avatar.assetController!.characterBodyInfo.Height;
        var place = Camera.Main!.ToViewport(chest);
        if (place is not { X: > 0 and < 1, Y: > 0 and < 1, Z: > 0 })
            return $"the camera at {Camera.Main.Node.Position} does not show {avatar.UserId} at {avatar.Node.Position}";
        var view = chest - Camera.Main.Node.Position;
        return Phys.Ray(Camera.Main.Node.Position, view, view.Length() - 1, Phys.Ground, out var hit)
            ? $"{hit.Collider.Object.Path} stands before {avatar.UserId}" : null;
    }

    /// <summary>What a person sees and owns there.</summary>
    static Dictionary<string, string> Home()
    {
        var (account, own, camera) = (DataManager.Instance, Own!, Camera.Main!);
        var objects = SceneObject.AllActive().ToList();
        return new()
        {
            ["screens"] = string.Join(' ', Layers.Names),
            ["people"] = string.Join(' ', CharacterManager.Instance.GetControllers().ConvertAll(avatar => avatar.UserId)),
            ["place"] = $"{Round(own.Node.Position)} {Round(own.Node.Forward)}",
            ["name"] = $"{account.userInfo?.name} {CharacterBubbleManager.Instance.GetNameHeight(own.UserId)}",
            ["clothes"] = own.assetController!.GetCharacterConfigJson(),
            ["camera"] = $"{Round(camera.Node.Position)} {Round(camera.Node.Forward)} {camera.Fov:0}",
            ["light"] = string.Join(' ', objects.Select(one => one.Get<Light>().OrNull()).OfType<Light>()
                .Where(light => light.Enabled).Select(light => $"{light.Name} {light.Color} {light.Intensity:0.0} {Round(light.Node.Forward)}")),
            ["music"] = string.Join(' ', AudioMixerManager.Instance.currentPlayingAudio.Select(source => source.Name)),
            ["money"] = $"{account.userCoin} {account.userDiamond}",
            ["buttons"] = string.Join(' ', objects.Where(one => one.Get<Selectable>().OrNull() is { Running: true })
                .Select(one => one.Name).Order()),
        };
    }

    static string Round(Vector3 place) =>
        string.Create(CultureInfo.InvariantCulture, $"( {place.X:0.00} {place.Y:0.00} {place.Z:0.00} )");

    /// <summary>Word for word, and numbers about so.</summary>
    static bool LooksSame(string before, string now)
    {
        var (old, current) = (before.Split(' '), now.Split(' '));
        return old.Length == current.Length && old.Zip(current).All(static pair => pair.First == pair.Second
            || (Number(pair.First) is { } one && Number(pair.Second) is { } other && MathF.Abs(one - other) < Same));

        static float? Number(string word) =>
            float.TryParse(word, CultureInfo.InvariantCulture, out var number) ? number : null;
    }

    async Task Come(string screen)
    {
        while (true)
        {
            PopupDialog3Buttons? question = null;
            await _driver.Until(() => UIPanelManager.Instance.GetCurrentPanelName() == screen
                || (question = SceneObject.First<PopupDialog3Buttons>())
                    ? null : $"{string.Join(' ', Layers.Names)} is open, not {screen}; said was {Said}");
            if (!question) return;
            List<TextGraphic> texts = [];
            question.AllInChildren(texts);
            _told.AddRange(texts.Select(text => text.Text));
            await _driver.Play("tap PopupDialog3Buttons/button2\nwait gone PopupDialog3Buttons");
        }
    }

    async Task GoHome()
    {
        var patience = _driver.Patience;
        _driver.Patience = StepSeconds;
        try
        {
            for (var steps = 0; ; steps++)
            {
                var reason = WhyNotHome();
                if (steps == MostSteps) throw new ScriptException($"no way leads home: {reason}");
                try
                {
                    var top = Layers.Names.LastOrDefault(ScreenName.MainPanel);
                    await _driver.Play(reason == null ? "tap tabbedNavigator/home" : WayOut(top));
                    if (reason == null) return;
                }
                catch (ScriptException)
                {
                    // It is closing, or something has opened over it.
                    await _driver.Play("key back");
                }

                await _driver.Play("wait 1");
            }
        }
        finally
        {
            _driver.Patience = patience;
        }
    }

    static string WayOut(string top) => top switch
    {
        ScreenName.MainPanel => "wait 1",
        ScreenName.WorldMainPanel => "tap settingButton\nwait 1\ntap leaveWorldButton",
        ScreenName.FreedomShootInviteChooseLocalPanel => $"tap settingButton\nwait 1\ntap {top}/exitButton",
        ScreenName.ProduceSinglePanel or ScreenName.ProducePreviewPanel or ScreenName.ProducePublishPanel
            or ScreenName.MatchingPanel or nameof(DepositDialog) => $"tap {top}/exitButton",
        nameof(PopupDialog2Buttons) or nameof(PopupDialog3Buttons) => $"tap {top}/button2",
        _ => "key back",
    };

    string? Change(int newDrafts)
    {
        var now = Home();
        var changed = _home.Where(before => !LooksSame(before.Value, now[before.Key]))
            .Select(before => $"{before.Key}: {Difference(before.Value, now[before.Key])}").ToList();
        var drafts = Math.Max(_drafts + newDrafts, _mostDrafts);
        if (Drafts < drafts) changed.Add($"drafts: {Drafts}, not {drafts}");
        return changed.Count == 0 ? null : $"home has changed: {string.Join("; ", changed)}";
    }

    static string Difference(string before, string now)
    {
        const int Around = 40;
        var at = before.Zip(now).TakeWhile(pair => pair.First == pair.Second).Count();
        return $"{Part(before)} -> {Part(now)}";

        string Part(string text) => text[Math.Max(0, at - Around)..Math.Min(text.Length, at + Around)];
    }

    /// <summary>For a moment: on the way there it may look right already.</summary>
    Task Steadily(Func<string?> obstacle)
    {
        var since = Clock.Real;
        return _driver.Until(() =>
        {
            if (obstacle() is { } reason)
            {
                since = Clock.Real;
                return reason;
            }

            return Clock.Real - since < StandingSeconds ? "it has only just come so" : null;
        });
    }

    async Task Watch()
    {
        for (var last = ""; ; await Wait.Seconds(ListenSeconds))
        {
            var words = SceneObject.Find("ToastRoot").OrNull()?.InChildren<TextGraphic>().OrNull()?.Text ?? "";
            if (words != "" && words != last) _told.Add(words);
            last = words;
            _mostDrafts = Math.Max(_mostDrafts, Drafts);
        }
    }
}
