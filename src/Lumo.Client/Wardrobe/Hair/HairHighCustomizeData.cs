using Lumo.AssetBundles;
using Lumo.Character;
using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.App.Panel;

/// <summary>
/// How one part of the hair looks, by property id. Its editors read it whenever they are covered, so that a new part
/// from the chooser above them can look like the one before.
/// </summary>
public class HairHighCustomizeData(AssetTypeKey assetTypeKey)
{
    public const string MainColor = "pid_mainhair_color", StartColor = "pid_starthair_color";

    public static readonly string[] Layers = ["GlossTexture", "GlossTexture2", "DarkenTexture", "DarkenTexture2"];

    /// <summary>What belongs to the look. A part may have more, which stays its own.</summary>
    static readonly HashSet<string> Ids =
    [
        MainColor, StartColor, "pid_endhair_color", "pid_Color1Gradient_float", "pid_Color2Gradient_float",
        "pid_DetailMix_float", "pid_RimLift_float", "pid_HairOutLine_float", "pid_HairOutLineBaseColor_color",
        .. Layers.SelectMany(layer => (string[])[ColorOf(layer), .. PlacesOf(layer), $"pid_{layer}_texture"]),
    ];

    readonly Dictionary<string, string> _look = [];

    public AssetTypeKey assetTypeKey { get; } = assetTypeKey;

    /// <summary>There was no hair to read.</summary>
    public bool empty => _look.Count == 0;

    public static string ColorOf(string layer) => $"pid_{layer.Replace("Texture", "Color")}_color";

    /// <summary>How far it is moved to the side and up, and how often it repeats in width and in height.</summary>
    public static string[] PlacesOf(string layer) =>
        [$"pid_{layer}_offset_x", $"pid_{layer}_offset_y", $"pid_{layer}_tilling_x", $"pid_{layer}_tilling_y"];

    /// <summary>Takes over what the avatar shows. A part that is not worn is to look like the back hair.</summary>
    public void GetHairProperty(CharacterAssetController avatar)
    {
        var part = avatar.GetCharacterSingleUseAssetByKey(assetTypeKey);
        if (!part) part = avatar.GetCharacterSingleUseAssetByKey(AssetTypeKey.hairBack);
        if (!part) return;
        foreach (var property in part.configInfo.Where(property => Ids.Contains(property.id ?? "")))
        {
            var value = avatar.GetAssetProperty(part, property.key) ?? "";
            _look[property.id!] = value == PatternChangeButton.UseDefault ? property.value ?? "" : value;
        }
    }

    /// <summary>Gives a part this look, as far as it has the properties.</summary>
    /// <param name="fromOneColour">The roots take the main colour.</param>
    public async Task PutOn(CharacterAssetController avatar, CharacterAssetInfoBase part, bool fromOneColour = false)
    {
        var look = new Dictionary<string, string>(_look);
        if (fromOneColour && look.TryGetValue(MainColor, out var main)) look[StartColor] = main;
        foreach (var id in part.configInfo.Select(property => property.id).Distinct().ToArray())
        {
            if (id != null && look.TryGetValue(id, out var value))
                await avatar.ChangeAssetPropertyById(part, id, value, AssetLoadMode.Normal);
        }
    }
}
