using System.Globalization;
using Lumo.App.Config;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.AssetBundles;
using Lumo.Character;
using Lumo.Server;
using static Lumo.Character.CharacterAssetInfoBase;
using static Lumo.Character.CharacterAssetInfoBase.AssetConfigInfoType;

namespace Lumo.Benchmarks;

/// <summary>
/// Changes the own avatar at random, in the ways of the editors, while connections break. After every step what is seen,
/// what is recorded and what the account has saved must fit together.
/// </summary>
sealed class ChangesRun : ITimedRun
{
    const int UsualSteps = 2000, CutShare = 8;
    const string Host = "/linux/*", Save = "/body/update", Switch = "/body/set";

    static readonly string[] Lists =
    [
        "clothes_dress", "clothes_top", "clothes_bottom", "clothes_socks", "clothes_shoes", "clothes_coat",
        "clothes_gloves", "accessory_hat", "accessory_necklace", "accessory_earrings", "accessory_handhelds",
        "hair_front", "hair_back", "hair_side", "hair_over",
    ];

    static readonly string[] Presets = ["fullbody", "chest", "arm", "leg", "face", "eyelid", "mouth", "hair", "suit"];

    readonly Dictionary<string, int> _done = [];
    readonly List<(CharacterConfig Clothes, string[] Names)> _outfits = [];
    Random _random = new();
    LumoServer _server;
    string _kind = "";
    int _step, _cuts, _faults;

    public string Name => "changes";

    public string About => "2,000 random changes of the avatar, with undos, saves and cut connections; takes steps and seed";

    static CharacterAssetController Avatar => EditorBench.Avatar;

    static DataManager Account => DataManager.Instance;

    static UIPanelManager Panels => UIPanelManager.Instance;

    static PinchDataManager Editors => PinchDataManager.Instance;

    public bool Run(string[] arguments)
    {
        var steps = arguments is [var number, ..] ? int.Parse(number) : UsualSteps;
        var seed = arguments is [_, var given] ? int.Parse(given) : Environment.TickCount;
        Console.WriteLine($"seed {seed}");
        _random = new Random(seed);
        using var bench = new ClientBench();
        _server = bench.Server;
        EditorBench.Begin(_server);
        AddCards();
        Panels.PushPanel(ScreenName.ClothesPanel);
        Until(() => !Panels.PanelChanging);

        (int Weight, Action Do)[] kinds =
        [
            (30, ChangeGarment), (20, ChangeColour), (8, ChangePattern), (10, MoveSlider), (4, KeepOutfit),
            (6, WearOutfit), (8, WearPreset), (10, SaveAvatar), (7, UndoAll), (5, ChangeCard),
        ];
        for (_step = 1; _step <= steps; _step++)
        {
            var ticket = _random.Next(kinds.Sum(kind => kind.Weight));
            var chosen = kinds.First(kind => (ticket -= kind.Weight) < 0).Do;
            _kind = chosen.Method.Name;
            _done[_kind] = _done.GetValueOrDefault(_kind) + 1;
            chosen();
            Check();
            if (_step % 200 == 0) Console.WriteLine($"{_step} steps");
        }

        foreach (var (kind, count) in _done) Bench.Report(kind, count, "");
        Bench.Report("connections cut", _cuts, "");
        return Bench.Report("faults", _faults, "", limit: 0);
    }

    static void Until(Func<bool> done)
    {
        if (!Loop.StepUntil(done, 60)) throw new TimeoutException("Something hangs.");
    }

    /// <summary>Runs the work, and all that waits, to its end. Whoever is asked meanwhile gives up.</summary>
    static T Finish<T>(Task<T> work)
    {
        var dialogs = UIDialogManager.Instance;
        Until(() =>
        {
            if (dialogs.curDialog.OrNull() is StandardDialog question) dialogs.DialogResult(question, 1);
            return work.IsCompleted && !dialogs.dialogPresent;
        });
        Settle();
        return work.GetAwaiter().GetResult();
    }

    /// <summary>A frame later the sliders have shaped the figure, and are recorded.</summary>
    static void Settle()
    {
        Loop.Step();
        Loop.Step();
    }

    static async Task<bool> Done(Task work)
    {
        await work;
        return true;
    }

    static bool IsWorn(string name) => Avatar.GetCharacterAssetList()!.Any(part => part.Object.Active && part.CleanedName == name);

    T Any<T>(IReadOnlyList<T> options) => options[_random.Next(options.Count)];

    /// <summary>Now and then nothing gets through to an address.</summary>
    IDisposable? MayCut(string path)
    {
        if (_random.Next(CutShare) > 0) return null;
        _cuts++;
        return _server.Switches.Add(new Rule(path, _random.Next(2) == 0 ? Outcome.Drop : Outcome.Fail));
    }

    void Expect(bool holds, string what)
    {
        if (holds) return;
        _faults++;
        Console.WriteLine($"step {_step}, {_kind}: {what}");
    }

    /// <summary>The account's other avatars.</summary>
    void AddCards()
    {
        foreach (var resident in new[] { 1009, 1016 })
        {
            var file = Path.Combine(ContentFolders.Source, "avatar", "outfits", $"resident_{resident}.json");
            var added = Finish(HttpManager.Instance.AddBodyCard(File.ReadAllText(file), "", 0, 0));
            if (!added.Ok) throw new InvalidOperationException(added.error);
        }
    }

    // Through the real list, in some haste, and sometimes to "none".
    void ChangeGarment()
    {
        var choice = new AssetChangePanelData
        {
            characterAssetController = Avatar, clothesType = "assetlist_" + Any(Lists), haveNoneSelection = true,
        };
        Panels.PushPanel(ScreenName.AssetChangePanel, choice);
        var list = Panels.currentPanel!.InChildren<UIScrollView>()!;
        Until(() => !Panels.PanelChanging && !list.loading && list.dataList.Count > 0);
        using (MayCut(Host))
        {
            var rows = list.Get<StringPropertyScrollController>()!;
            for (var taps = _random.Next(1, 4); taps > 0; taps--)
            {
                rows.Chosen!(((AssetMetaCellData)Any(list.dataList).data!).data);
                Finish(Task.FromResult(true));
            }
        }

        Expect(choice.currentSelection == "" || IsWorn(choice.currentSelection), $"{choice.currentSelection} is marked");
        Panels.PopPanel();
        Until(() => !Panels.PanelChanging);
    }

    void ChangeColour()
    {
        if (AnyProperty(type_color) is not var (part, property)) return;
        var colour = new ColorChangePanel.ColorChangePanelData
        {
            characterAssetController = Avatar, entries = [new() { assetInfo = part, key = property.key }],
        };
        var putBack = colour.Remember();
        var before = Avatar.GetAssetProperty(part, property.key);
        var mixed = new Color(_random.NextSingle(), _random.NextSingle(), _random.NextSingle());
        Finish(Done(colour.DoChangeColorProperty(mixed, exact: _random.Next(2) == 0)));
        if (_random.Next(4) > 0) return;
        putBack();
        Expect(before == Avatar.GetAssetProperty(part, property.key), "the former colour is lost");
    }

    void ChangePattern()
    {
        if (AnyProperty(type_texture_name) is not var (part, property)) return;
        var value = _random.Next(3) == 0 ? "" : property.value ?? "";
        using (MayCut(Host)) Finish(Avatar.ChangeAssetProperty(part, property.key, value));
        Avatar.configChanged = true;
    }

    void MoveSlider()
    {
        var sliders = _random.Next(2) == 0 ? Avatar.bodyCustomize!.parameters : Avatar.headCustomize!.parameters;
        var slider = Any(sliders);
        slider.value = float.Lerp(slider.min, slider.max, _random.NextSingle());
        Avatar.configChanged = true;
        Settle();
    }

    void KeepOutfit()
    {
        var text = Editors.GetClothesSuitConfigJson();
        _outfits.Add((JsonText.Read<CharacterConfig>(text!)!, Clothes()));
    }

    void WearOutfit()
    {
        if (_outfits.Count == 0) return;
        var (outfit, names) = Any(_outfits);
        var before = Clothes();
        using (MayCut(Host))
        {
            var worn = Finish(Editors.CreatPresetString(outfit));
            Expect(Clothes().SequenceEqual(worn ? names : before), worn ? "other clothes than kept" : "half an outfit");
        }
    }

    void WearPreset()
    {
        var (assets, region) = (AssetManager.Instance, Any(Presets));
        var name = $"preset_{region}_0{_random.Next(1, 7)}";
        if (region == "suit") name = (Avatar.GetBodyType() == BodyType.HumanMale ? "cm_" : "cf_") + name;
        var preset = Finish(assets.LoadAssetAsync<CharacterPreset>(name, AssetLoadMode.Silent)).asset!;
        var before = Avatar.GetCharacterConfigJson();
        using (MayCut(Host))
        {
            var worn = Finish(Editors.PutOn(preset));
            Expect(worn || Avatar.GetCharacterConfigJson() == before, "half a look");
        }

        assets.DestroyInstance(preset);
    }

    void SaveAvatar()
    {
        var (text, isChanged) = (Avatar.GetCharacterConfigJson(), Avatar.configChanged);
        var cut = MayCut(_random.Next(2) == 0 ? Save : "/*");
        var saved = Finish(CharacterManager.Instance.SaveSelf());
        cut?.Dispose();
        Expect(saved || cut != null, "not saved");
        Expect(!saved || Stored() == text, "the server has something else");
        Expect(saved || Avatar.configChanged == isChanged, "an unsaved change is forgotten");
        Expect(text == Avatar.GetCharacterConfigJson(), "saving has changed the avatar");
    }

    void UndoAll()
    {
        using (MayCut(Host)) Finish(Done(Avatar.Undo()));
        var saved = Account.GetCurrentCharacterConfig()!;
        var record = Avatar.currentConfig!;
        Expect(NamesOf(saved).SequenceEqual(NamesOf(record)), "undone to something else");
        Expect(saved.headParameters.SequenceEqual(record.headParameters), "another face than saved");
    }

    void ChangeCard()
    {
        var cards = DataManager.ReadBodies(Finish(HttpManager.Instance.GetBodyList()).data)!;
        var (card, former) = (Any(cards), Account.GetCurrentCharacterBodyId());
        using (MayCut(_random.Next(2) == 0 ? Switch : Host))
        {
            var worn = Finish(AvatarCards.UseRole(card));
            Expect(Account.GetCurrentCharacterBodyId() == (worn ? card.id : former), "another card than worn");
        }
    }

    (CharacterAssetInfoBase Part, AssetConfigInfoEntry Property)? AnyProperty(AssetConfigInfoType type)
    {
        var part = Any(Avatar.GetCharacterAssetList()!);
        var properties = part.configInfo.FindAll(info => info.type == type);
        return properties.Count == 0 ? null : (part, Any(properties));
    }

    string? Stored()
    {
        var id = Account.GetCurrentCharacterBodyId();
        return _server.Backend.Db.Read(sql => sql.Text("SELECT config FROM body WHERE id = ?1", id));
    }

    static string[] NamesOf(CharacterConfig config) =>
    [
        .. config.singleUseAssets.Where(slot => slot.Value != null).Select(slot => $"{slot.Key} {slot.Value.assetName}")
            .Concat(config.accessoriesAssets.Select(entry => entry.assetName!)).Order(),
    ];

    static string[] Clothes() =>
    [
        .. NamesOf(Avatar.currentConfig!).Where(name => !name.StartsWith("hair")),
    ];

    void Check()
    {
        var avatars = CharacterManager.Instance.GetControllers();
        Expect(avatars.Count == 1, $"{avatars.Count} avatars stand there");

        var record = Avatar.currentConfig!;
        var seen = Avatar.GetCharacterAssetList()!.Where(part => part.assetTypeKey is not (AssetTypeKey.body or AssetTypeKey.head));
        Expect(NamesOf(record).SequenceEqual(seen.Select(part =>
            part.assetTypeKey == AssetTypeKey.accessories ? part.CleanedName : $"{part.assetTypeKey} {part.CleanedName}").Order()),
            "other parts are recorded than worn");
        foreach (var part in Avatar.GetCharacterAssetList()!)
        {
            foreach (var info in part.configInfo)
            {
                var (recorded, shown) = (Avatar.GetAssetProperty(part, info.key), part.GetConfigValueDirectByKey(info.key));
                Expect(Same(info, recorded, shown), $"{part.CleanedName} {info.key} is {shown} and not {recorded}");
            }
        }
    }

    static bool Same(AssetConfigInfoEntry info, string? recorded, string? shown)
    {
        if (recorded == shown || string.IsNullOrEmpty(recorded) && string.IsNullOrEmpty(shown)) return true;
        return info.type switch
        {
            type_color => ColorUtility.GetColorFromValue(recorded, out var a) && ColorUtility.GetColorFromValue(shown, out var b)
                && a.ToHex() == b.ToHex(),
            type_texture_name => false,
            _ => float.TryParse(recorded, CultureInfo.InvariantCulture, out var a)
                && float.TryParse(shown, CultureInfo.InvariantCulture, out var b) && MathF.Abs(a - b) < 1e-4f,
        };
    }
}
