using System.Text.Json;

namespace Lumo.App.Panel;

/// <summary>Remembers which colours were mixed last. They belong to this device, not to an account.</summary>
public class ColorConfigManager : Singleton<ColorConfigManager>
{
    public const string configFile = "colorlist_config.txt";

    const int MostRemembered = 3;

    List<ColorConfigData>? _colorConfigs;

    static string FilePath => Path.Combine(Folders.Data, configFile);

    List<ColorConfigData> colorConfigs => _colorConfigs ??= ReadConfigFile();

    /// <summary>Newest first; none for a list for which nothing was mixed.</summary>
    public List<Color> GetCustomColor(string colorListName) =>
        ColorsOf(colorConfigs.Find(one => one.colorlist == colorListName)?.customColor);

    /// <summary>The same for a list of shines.</summary>
    public List<Color> GetSpecularCustomColor(string colorListName) =>
        ColorsOf(colorConfigs.Find(one => one.specularColorlist == colorListName)?.specularCustomColor);

    /// <param name="colorlist">The list that the colour was mixed for.</param>
    /// <param name="color">It becomes the newest.</param>
    /// <param name="specularColorlist">Empty without a shine.</param>
    /// <param name="specularColor">The shine that belongs to the colour.</param>
    public void AddNewColor(string colorlist, Color color, string specularColorlist, Color specularColor)
    {
        var config = colorConfigs.Find(one => one.colorlist == colorlist);
        if (config == null) colorConfigs.Add(config = new() { colorlist = colorlist });
        Remember(config.customColor ??= [], color);
        if (specularColorlist != "")
        {
            if (string.IsNullOrEmpty(config.specularColorlist)) config.specularColorlist = specularColorlist;
            Remember(config.specularCustomColor ??= [], specularColor);
        }

        SaveConfigFile();
    }

    static List<ColorConfigData> ReadConfigFile()
    {
        try
        {
            return RecordFile.Read(FilePath) is { } kept ? JsonText.Read<List<ColorConfigData>>(kept) ?? [] : [];
        }
        catch (Exception e) when (e is JsonException || SafeFile.IsFileError(e))
        {
            EngineLog.Warn($"{FilePath}: {e.Message}");
            return [];
        }
    }

    void SaveConfigFile()
    {
        try
        {
            RecordFile.Write(FilePath, JsonText.Write(colorConfigs));
        }
        catch (Exception e) when (SafeFile.IsFileError(e))
        {
            EngineLog.Warn($"{FilePath}: {e.Message}");
        }
    }

    static List<Color> ColorsOf(List<string>? texts)
    {
        var colors = new List<Color>();
        foreach (var text in texts ?? [])
        {
            if (Color.TryHex(text, out var color)) colors.Add(color);
        }

        return colors;
    }

    /// <summary>With its alpha: a gloss that is half clear would come back opaque.</summary>
    static void Remember(List<string> texts, Color color)
    {
        var text = color.ToHex();
        texts.RemoveAll(known => known == text || known + "FF" == text);
        texts.Insert(0, text);
        if (texts.Count > MostRemembered) texts.RemoveRange(MostRemembered, texts.Count - MostRemembered);
    }
}
