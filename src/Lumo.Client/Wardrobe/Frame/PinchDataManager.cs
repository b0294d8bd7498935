using System.Text.Json;
using Lumo.App.Config;
using Lumo.App.Tool;
using Lumo.Character;

namespace Lumo.App.Panel;

/// <summary>What all editors of the own avatar share.</summary>
public partial class PinchDataManager : Singleton<PinchDataManager>
{
    /// <summary>Lists also offer what is made for the other body type.</summary>
    public bool isOpenNormalGenderToggle;

    static CharacterAssetController? Avatar => CharacterManager.Instance.SelfAssetController;

    /// <summary>Makes a cell as high as its picture, its name and the room around them.</summary>
    public static int SelfAdaption(
        RectNode picture, LayoutItem cell, TextGraphic name, int topSpace, int fontSize, int bottomSpace, int lineSpace)
    {
        name.Rect.AnchoredPosition = name.Rect.AnchoredPosition with { Y = bottomSpace };
        (name.LineSpacing, name.Size) = (lineSpace, fontSize);
        Ui.Rebuild(name.Rect);
        var height = (int)MathF.Ceiling(
            picture.Area.Height + topSpace + bottomSpace + MathF.Ceiling(name.Rect.Area.Height));
        cell.MinHeight = cell.Height = height;
        return height;
    }

    /// <summary>The next tap beside the panel's controls calls back.</summary>
    public void CreateFullScreenButton(Node? panel, Action? callback) => FullScreenControl.Create(panel, callback);

    /// <summary>One of the server's lists of colours, as value texts; none when it cannot be had.</summary>
    public async Task<List<string>?> GetColorList(string listName)
    {
        var answer = await HttpManager.Instance.GetAmdColorList(listName);
        if (!answer.Ok || answer.data == null) return null;
        try
        {
            return JsonText.Read<List<ColorData>>(answer.data)?.ConvertAll(one => one.color);
        }
        catch (JsonException e)
        {
            EngineLog.Warn($"{listName}: {e.Message}");
            return null;
        }
    }

    /// <summary>That of the own avatar; female while there is none.</summary>
    public BodyType GetBodyType() => Avatar.OrNull()?.GetBodyType() ?? BodyType.HumanFemale;

    class ColorData
    {
        public string color = "";
    }
}
