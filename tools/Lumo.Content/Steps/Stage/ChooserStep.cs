using System.Text.Json.Nodes;
using Lumo.Content.Building;
using Lumo.Content.Photos;

namespace Lumo.Content.Steps.Stage;

/// <summary>
/// The catalogues of the choosers that ask no server: a text asset for each kind, with what the pickers of that kind
/// list. A name is written as "English | 中文".
/// </summary>
sealed class ChooserStep : IContentStep
{
    const string Motions = "motions/motions.txt", Music = "music/music.txt", Tabs = "data/tabs.txt";
    const int BothBodies = 3, MotionAsset = 1, MusicAsset = 7;

    static readonly Kind[] Kinds =
    [
        new("background", "101", ("stage/backgrounds.txt", "creation/backgrounds")),
        new("actions", "102", (Motions, "actions")),
        new("camera", "103", ("stage/shots.txt", "creation/shots")),
        new("effect", "104", ("stage/effects.txt", "creation/effects"), ("stage/filters.txt", "creation/filters"),
            ("stage/stickers.txt", "creation/stickers")),
        new("music", "105", (Music, "music")),
    ];

    /// <summary>The entry that takes away what is there, by the beginning of its lists; the pickers have the same.</summary>
    static readonly (string Lists, string Text)[] Nothing =
    [
        ("shotlist_", "ShotSource/RefreshDataAPICall/result/data/Insert"),
        ("effectlist_effect", "EffectSource/RefreshDataAPICall/result/data/Insert"),
        ("effectlist_lut", "EffectSource/RefreshDataAPICall/result/data/Insert1"),
    ];

    public void Plan(ContentPlan plan)
    {
        PublishThumbnails(plan);
        var texts = LocaleTexts.Read(plan);
        var nothing = Nothing.Where(entry => texts.ContainsKey(entry.Text))
            .ToDictionary(entry => entry.Lists, entry => Clear(texts[entry.Text]));
        foreach (var kind in Kinds)
        {
            string[] sources = [plan[Tabs], .. kind.Tables.Select(table => plan[table.Source])];
            var recipe = string.Concat(nothing.Values);
            plan.Publish(plan[Tabs], Location.Packaged, new BundleItem("produceConfig_" + kind.Option, AssetKind.Text,
                ".json", Payload.Made(sources, recipe, () => Payload.Json(Catalogue(plan, kind, nothing)).Bytes())));
        }
    }

    /// <summary>Those of the other kinds come with their bundles.</summary>
    static void PublishThumbnails(ContentPlan plan)
    {
        Publish(Motions, line => $"{Photo.Listed}/{line[0]}_thumbnail.webp");
        Publish(Music, line => $"assets/music/{line[0]}.webp");

        void Publish(string table, Func<TableLine, string> picture) => plan.EachLine(table, line =>
        {
            if (line[1] == "-" || !File.Exists(plan[picture(line)])) return;
            plan.Publish(line, Location.Host,
                BundleItem.File(plan[picture(line)], AssetKind.Texture, line[0] + "_thumbnail"));
        });
    }

    static List<JsonObject> Catalogue(ContentPlan plan, Kind kind, Dictionary<string, string> nothing)
    {
        var records = kind.Tables.SelectMany(table => Records(plan, table.Records))
            .ToLookup(record => (string)record["list"]!, Model);
        return
        [
            .. TextTable.ReadFile(plan[Tabs]).Where(tab => tab[0] == kind.Category).Select(tab => new JsonObject
            {
                ["dirName"] = $"{tab[2]} | {tab[3]}",
                ["dirThumbnail"] = null,
                ["assetList"] = new JsonArray(
                [
                    .. nothing.Where(entry => tab[1].StartsWith(entry.Key)).Select(entry => JsonNode.Parse(entry.Value)),
                    .. records[tab[1]],
                ]),
            }),
        ];
    }

    /// <summary>What another step writes for the backend.</summary>
    static IEnumerable<JsonObject> Records(ContentPlan plan, string name)
    {
        var file = plan.Outputs.First(output => output.Path == $"data/{name}.json");
        return JsonNode.Parse(file.Payload.Bytes())!.AsArray().Select(record => record!.AsObject());
    }

    static JsonNode Model(JsonObject record)
    {
        var asset = (string)record["asset"]!;
        var isMusic = record.ContainsKey("time");
        return new JsonObject
        {
            ["id"] = (int)record["id"]!,
            ["isDefault"] = (int?)record["price"] is null or 0,
            ["genderFlag"] = BothBodies,
            ["assetName"] = $"{record["name"]!["en"]} | {record["name"]!["zh"]}",
            ["iconAddress"] = asset + "_thumbnail",
            ["assetAddress"] = isMusic ? $"/music/{asset}.ogg" : asset,
            ["weight"] = (string?)(record["time"] ?? record["weight"]),
            ["assetAuthor"] = (string?)record["author"],
            ["assetType"] = isMusic ? MusicAsset : (int?)record["loadingType"] ?? MotionAsset,
        };
    }

    static string Clear(LocaleText text)
    {
        var (english, chinese) = (Record(text.English), Record(text.Chinese));
        return new JsonObject
        {
            ["id"] = (int)english["id"]!,
            ["isDefault"] = true,
            ["genderFlag"] = BothBodies,
            ["assetName"] = $"{english["displayName"]} | {chinese["displayName"]}",
            ["iconAddress"] = "none_thumbnail",
            ["assetAddress"] = "",
            ["weight"] = (string?)english["weight"],
            ["assetType"] = (int)english["loadingType"]!,
        }.ToJsonString();

        static JsonNode Record(string text) => JsonNode.Parse(text.TrimEnd(' ', ','))!;
    }

    /// <param name="Option">As the choosers name it.</param>
    /// <param name="Category">Of its tabs.</param>
    sealed record Kind(string Option, string Category, params (string Source, string Records)[] Tables);
}
