using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using Lumo.App.Data;
using Lumo.Character;
using Lumo.Server.Avatars;
using Lumo.Server.Http;

namespace Lumo.Benchmarks;

/// <summary>Avatars as a hostile program could save them. Whatever the backend takes, the others have to show.</summary>
static class AvatarFuzz
{
    const int FirstVisitor = 5_000_000, OneWornIn = 10;

    static readonly string[] Scalars =
        ["null", "-1", "1e38", "-1e38", "0.5", "1e999", "\"\"", "\"<b>{0}\"", "true", "[]", "{}", "[null]"];

    public static void Feed(PlazaBench plaza, Random random, int count)
    {
        var outfits = Directory.GetFiles(Path.Combine(ContentFolders.Source, "avatar", "outfits"), "resident_*.json")
            .Select(File.ReadAllText).ToList();
        var (taken, worn) = (0, 0);
        for (var number = 0; number < count; number++)
        {
            var text = Spoil(random.Pick(outfits), random);
            if (!IsTaken(text)) continue;
            var config = DataManager.ReadConfig(text);
            if (config == null) throw new InvalidOperationException($"Only the backend can read {text}");
            if (taken++ % OneWornIn != 0) continue;

            worn++;
            var visitor = FirstVisitor + number;
            PlazaBench.Finish(CharacterManager.Instance.CreatePlayer(visitor, new(2, 0, -9), config, defaultCharacter: true));
            for (var frame = 0; frame < 5; frame++) Loop.Step();
            CharacterManager.Instance.DestroyPlayer(visitor);
        }

        Bench.Report("texts that the backend takes", taken, "");
        Bench.Report("avatars made of them", worn, "");
    }

    static bool IsTaken(string text)
    {
        try
        {
            AvatarText.Read(text);
            return true;
        }
        catch (Refusal)
        {
            return false;
        }
    }

    /// <summary>A wrong value here and there, an entry many times over, or damage to the text itself.</summary>
    static string Spoil(string text, Random random)
    {
        if (random.Next(10) == 0) return Encoding.UTF8.GetString(random.Spoil(Encoding.UTF8.GetBytes(text)));

        var root = JsonNode.Parse(text)!;
        List<JsonNode> all = [];
        Collect(root);
        for (var changes = random.Next(1, 3); changes > 0; changes--)
        {
            var node = random.Pick(all);
            if (node is JsonArray { Count: > 0 } list && random.Next(2) == 0)
            {
                var entry = random.Pick(list.ToList())?.ToJsonString() ?? "null";
                for (var more = random.Next(2000); more > 0; more--) list.Add(JsonNode.Parse(entry));
            }
            else if (node.Parent is JsonArray or JsonObject && node.Root == root) Replace(node, random);
        }

        return root.ToJsonString();

        void Collect(JsonNode? node)
        {
            if (node == null) return;
            all.Add(node);
            if (node is JsonObject members) foreach (var member in members) Collect(member.Value);
            if (node is JsonArray entries) foreach (var entry in entries) Collect(entry);
        }
    }

    static void Replace(JsonNode node, Random random)
    {
        try
        {
            node.ReplaceWith(JsonNode.Parse(random.Pick(Scalars)));
        }
        catch (JsonException)
        {
            // No such number.
        }
    }
}
