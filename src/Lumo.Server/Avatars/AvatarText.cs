using System.Text;
using System.Text.Json;
using Lumo.Server.Http;

namespace Lumo.Server.Avatars;

internal enum BodyType { Female = 1, Male = 2 }

/// <summary>
/// An avatar's configuration, proved readable for the client: one that is not would lock its account out. The text stays as it came.
/// </summary>
internal sealed class AvatarText
{
    public const int MostBytes = 256 << 10;

    const int FirstSlotNumber = 3;

    static readonly string[] Slots =
    [
        "hairFront", "hairBack", "hairSide", "hairOver", "clothesBra", "clothesShorts", "clothesTop", "clothesBottom", "clothesPantyhose",
        "clothesSocks", "clothesShoes", "clothesGloves", "clothesCoat",
    ];

    static readonly JsonSerializerOptions Exact = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase, MaxDepth = 32, AllowDuplicateProperties = false, RespectNullableAnnotations = true,
    };

    AvatarText(string text, Config config)
    {
        Text = text;
        BodyType = config.BodyAsset.AssetName.StartsWith("cm", StringComparison.OrdinalIgnoreCase) ? BodyType.Male : BodyType.Female;
        Assets = [.. config.Parts().SelectMany(part => (part!.Config ?? []).Select(entry => entry.Value).Prepend(part.AssetName)).OfType<string>()];
    }

    public string Text { get; }
    public BodyType BodyType { get; }

    /// <summary>The names of the parts and the values of their entries, which is where patterns are named.</summary>
    public HashSet<string> Assets { get; }

    /// <exception cref="Refusal">It cannot be read.</exception>
    public static AvatarText Read(string text)
    {
        try
        {
            if (Encoding.UTF8.GetByteCount(text) <= MostBytes && JsonSerializer.Deserialize<Config>(text, Exact) is { } config && IsSound(config))
            {
                return new AvatarText(text, config);
            }

            throw new Refusal("avatarUnreadable");
        }
        catch (JsonException)
        {
            throw new Refusal("avatarUnreadable");
        }
    }

    static bool IsSound(Config config)
    {
        var slots = config.SingleUseAssets.Keys.Select(key =>
            byte.TryParse(key, out var number) ? number - FirstSlotNumber : Array.IndexOf(Slots, key)).ToList();
        return slots.All(slot => slot >= 0 && slot < Slots.Length)
            && slots.Distinct().Count() == slots.Count
            && config.Parts().All(part => part is { AssetName.Length: > 0 } && part.Config?.Contains(null!) != true)
            && config.BodyParameters.Concat(config.HeadParameters).All(float.IsFinite);
    }

    sealed class Config
    {
        public string? ReferenceId { get; init; }
        public required Part BodyAsset { get; init; }
        public required Part HeadAsset { get; init; }
        public float[] BodyParameters { get; set; } = [];
        public float[] HeadParameters { get; set; } = [];
        public Dictionary<string, Part?> SingleUseAssets { get; set; } = [];
        public Part?[] AccessoriesAssets { get; set; } = [];
        public string? CharacterName { get; init; }
        public bool IsDisableHairBack { get; init; }

        public IEnumerable<Part?> Parts() => [BodyAsset, HeadAsset, .. SingleUseAssets.Values, .. AccessoriesAssets];
    }

    sealed record Part(string AssetName, Entry[]? Config);

    sealed record Entry(string? Key, string? Value, string? Pid);
}
