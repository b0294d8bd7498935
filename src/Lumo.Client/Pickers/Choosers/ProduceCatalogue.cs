using Lumo.App.Data;
using Lumo.AssetBundles;
using Lumo.Character;
using Lumo.App.Config;

namespace Lumo.App.CreatePanel;

/// <summary>What the choosers offer. It comes with the content, so that they need no server.</summary>
static class ProduceCatalogue
{
    const string BetweenLanguages = " | ";

    static readonly int[] ForWomen = [1, 3, 2], ForMen = [2, 3, 1];

    /// <summary>Without what the user may not use; the categories stay. Empty when it cannot be had.</summary>
    public static async Task<List<ProduceHeaderModel>> Load(ProduceOptionType option)
    {
        if (await AssetManager.Instance.LoadText($"produceConfig_{option}") is not { } text) return [];
        var categories = JsonText.Read<List<ProduceHeaderModel>>(text) ?? [];
        if (option == ProduceOptionType.actions)
        {
            var body = CharacterManager.Instance.GetController().OrNull()?.assetController.OrNull()?.GetBodyType();
            var order = body is null or BodyType.HumanFemale ? ForWomen : ForMen;
            categories.ForEach(category => category.Sort(order));
        }

        DataManager.Instance.FilterItemList(categories);
        foreach (var category in categories)
        {
            category.dirName = InThisLanguage(category.dirName);
            foreach (var asset in category.assetList!)
            {
                asset.assetName = InThisLanguage(asset.assetName);
                if (option == ProduceOptionType.music) asset.assetAddress = OnContentHost(asset.assetAddress);
            }
        }

        return categories;
    }

    static string OnContentHost(string? path) =>
        Uri.TryCreate(AssetManager.Instance.contentUrl, UriKind.Absolute, out var host) ? $"{new Uri(host, path ?? "")}" : "";

    static string InThisLanguage(string? names) =>
        (names ?? "").Split(BetweenLanguages) is [var english, var chinese]
            ? Locale.Language == LanguageCode.Chinese ? chinese : english
            : names ?? "";
}
