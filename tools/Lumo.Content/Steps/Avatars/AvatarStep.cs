using Lumo.Content.Building;

namespace Lumo.Content.Steps.Avatars;

/// <summary>Makes the bundles and the backend's records of everything in avatar/; docs/wardrobe.md describes them.</summary>
sealed class AvatarStep : IContentStep
{
    static readonly bool[] Bodies = [false, true];

    public void Plan(ContentPlan plan)
    {
        var records = new AssetRecords();
        var parts = Part.Read(plan);
        var firstPatterns = PublishPatterns(plan, records);
        var appearance = new Appearance(plan, firstPatterns, WriteColours(plan));
        var shapes = new ShapeTables(plan);
        shapes.Publish(plan);

        var outfits = new List<Outfit>();
        foreach (var file in plan.Files("avatar/outfits", "*.json")) plan.Try(file, () => outfits.Add(new Outfit(file)));
        var bundles = new PartBundles(plan, appearance);
        PublishParts(plan, bundles, parts, [.. outfits.Where(outfit => outfit.IsStarter).SelectMany(outfit => outfit.Assets)], records);
        PublishPresets(plan, new Presets(parts, appearance, shapes), records);

        foreach (var outfit in outfits)
        {
            outfit.Check(plan, bundles.Entries, parts.Values);
            plan.Publish(outfit.File, outfit.IsStarter ? Location.Packaged : Location.Host, BundleItem.File(outfit.File, AssetKind.Text));
        }
        plan.Preload(plan[Part.Table], Outfit.Default);
        plan.CopyFolder("avatar/outfits", "data/outfits");
        plan.Write(plan[Part.Table], "data/avatar-assets.json", Payload.Json(records.All));
    }

    // Answers the first pattern of each list.
    static Dictionary<string, string> PublishPatterns(ContentPlan plan, AssetRecords records)
    {
        var firsts = new Dictionary<string, string>();
        plan.EachLine("avatar/patterns.txt", line =>
        {
            var (name, list, file) = (line[0], "patternlist_cn_" + line[1], PartBundles.PatternFile(plan, line[0]));
            if (!File.Exists(file)) throw line.Fault($"{name}.png is missing");

            plan.Publish(line, firsts.TryAdd(list, name) ? Location.Packaged : Location.Host, BundleItem.File(file, AssetKind.Texture));
            records.Add(line, new(line.Int("id"), name, list, AssetRecord.Pattern, new(line[2], line[3]), name, name, line.Int("rarity", 1), !line.Has("rarity")));
        });
        return firsts;
    }

    // Answers the names of the lists.
    static ICollection<string> WriteColours(ContentPlan plan)
    {
        var lists = new Dictionary<string, string[]>();
        plan.EachLine("avatar/colours.txt", line =>
        {
            var colours = Array.ConvertAll(line[2].Split(' '), colour => colour.Length == 6 && colour.All(char.IsAsciiHexDigitUpper)
                ? colour + line.Text("alpha", "FF")
                : throw line.Fault($"'{colour}' is not RRGGBB"));
            foreach (var list in line[1].Split(' ')) lists["colorlist_" + list] = colours;
            if (line[0] == "general") lists[""] = colours;
        });
        plan.Write(plan["avatar/colours.txt"], "data/colours.json", Payload.Json(lists));
        return lists.Keys;
    }

    static void PublishParts(ContentPlan plan, PartBundles bundles, OrderedDictionary<string, Part> parts, HashSet<string> packaged, AssetRecords records)
    {
        foreach (var male in Bodies)
        {
            plan.Try(plan["avatar/body.xml"], () => bundles.PublishBody(male));
            plan.Try(plan["avatar/head.xml"], () => bundles.PublishHead(male));
        }
        foreach (var part in parts.Values)
        {
            plan.Try(part.Origin, () =>
            {
                foreach (var male in Bodies.DistinctBy(part.Asset))
                    bundles.PublishPart(part, male, packaged.Contains(part.Asset(male)) ? Location.Packaged : Location.Host);
                records.Add(part.Origin, AssetRecord.Of(part, part.RightTwin(parts)));
            });
        }
    }

    static void PublishPresets(ContentPlan plan, Presets presets, AssetRecords records) => plan.EachLine("avatar/presets.txt", line =>
    {
        foreach (var male in Bodies.DistinctBy(male => Presets.Asset(line, male)))
            plan.Publish(line, Location.Host, presets.Record(line, male).AsItem(Presets.Asset(line, male), AssetKind.Record));
        foreach (var pattern in Presets.Patterns(line))
        {
            if (!records.All.Any(record => record.line == pattern && record.free)) throw line.Fault($"there is no free pattern {pattern}");
        }
        records.Add(line, new(line.Parse<int>(line["id"].Split(' ')[0]), line[0], "presetlist_" + line[1], AssetRecord.Preset, new(line[2], line[3]),
            Presets.Asset(line, false), Presets.Asset(line, true), 1, true));
    });
}
