using System.Text.Json;
using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.App.Panel;

// Pages that are described by texts: a list of entries, each of which names a record in the table of its kind.
public partial class PinchDataManager
{
    readonly Dictionary<Type, Dictionary<int, PinchCellData>> _tables = [];

    /// <summary>Blanks in the word do not count.</summary>
    public static PinchCellType GetPinchCellType(string word) => word.Replace(" ", "") switch
    {
        "spaceBox" => PinchCellType.spaceBox,
        "asset" => PinchCellType.assetButton,
        "titleText" => PinchCellType.titleText,
        "color" => PinchCellType.colorButton,
        "normalSlider" => PinchCellType.normalSlider,
        "pattern" => PinchCellType.patternButton,
        "toggle" => PinchCellType.toggleButton,
        "normalToggle" => PinchCellType.normalToggle,
        _ => PinchCellType.unKnow,
    };

    /// <summary>Tops have no word.</summary>
    public static AssetTypeKey[] GetAssetTypeKey(string[] words) => Array.ConvertAll(words, word =>
        Array.Find(Enum.GetValues<AssetTypeKey>(), type => type != AssetTypeKey.clothesTop && $"{type}" == word));

    /// <summary>The entries of "PinchJson/Panel/NAME"; none when there are none or they cannot be read.</summary>
    public List<PinchPanelData>? GetPanelList(string listName) =>
        Read<PinchPanelData>("PinchJson/Panel/" + listName) is { Count: > 0 } entries ? entries : null;

    public TitleTextData? GetTitleTextData(int id) => Find<TitleTextData>("Tool/titleText", id);

    public NormalSliderButtonData? GetNormalSliderData(int id) =>
        Find<NormalSliderButtonData>("Pinch/normalSliderJsonList", id);

    public ColorButtonData? GetColorPanelData(int id) => Find<ColorButtonData>("Pinch/colorJsonList", id);

    public PatternButtonData? GetPatternButtonData(int id) => Find<PatternButtonData>("Pinch/patternJsonList", id);

    public ToggleButtonData? GetToggleButtonData(int id) => Find<ToggleButtonData>("Pinch/toggleJsonList", id);

    public AssetButtonData? GetAssetPanelData(int id) => Find<AssetButtonData>("Pinch/assetJsonList", id);

    static List<T> Read<T>(string path)
    {
        try
        {
            var text = Assets.Load<TextAsset>(path);
            return text ? JsonText.Read<List<T>>(text.Text) ?? [] : [];
        }
        catch (JsonException e)
        {
            EngineLog.Warn($"{path}: {e.Message}");
            return [];
        }
    }

    /// <summary>Each table is read on first use. Of several entries with one id, the first one counts.</summary>
    T? Find<T>(string path, int id) where T : PinchCellData
    {
        if (!_tables.TryGetValue(typeof(T), out var table))
        {
            _tables[typeof(T)] = table = [];
            foreach (var entry in Read<T>(path)) table.TryAdd(entry.id, entry);
        }

        return (T?)table.GetValueOrDefault(id);
    }
}
