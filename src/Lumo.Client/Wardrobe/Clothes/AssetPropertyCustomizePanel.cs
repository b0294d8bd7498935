/*
 * Builds its menu from the properties of one part instead of from a fixed layout. BindCells
 * empties the scroll content, copies templates for the colours and then for the patterns, and
 * finally gathers the new cells into Cells. Which cells appear depends on the ids and types in the
 * part's configInfo: IdsWith filters them and InOrder sorts them. Each cell gets the avatar or the
 * part together with the id of the property that it changes.
 */
using Lumo.Character;
using static Lumo.Character.CharacterAssetInfoBase;
using static Lumo.Character.CharacterAssetInfoBase.AssetConfigInfoType;

namespace Lumo.App.Panel;

/// <summary>The colours and patterns of one garment or accessory: as many cells as the part has properties.</summary>
public class AssetPropertyCustomizePanel : CellPanel
{
    const string Colour = "pid_clothes_color", Shine = "pid_specular_color";

    // What the cells are copied from.
    public TitleText title;
    public SceneObject spaceLine;
    public ColorChangeButton colorCell;
    public PatternChangeButton patternCell;
    public SliderChangeButton sliderCell;

    public Sprite widthSprite, heightSprite;

    CharacterAssetInfoBase? _part;

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        // Other data leaves the part null; BindCells then only clears the menu.
        _part = (data as AssetPropertyCustomizeData)?.assetInfo;
    }

    protected override void BindCells()
    {
        var menu = scrollPanel.Content;
        // Runs backwards, so that removing a child does not shift the index of those still to go.
        // The content is emptied first because each binding builds all cells anew.
        for (var i = menu.Count - 1; i >= 0; i--) DestroyNow(menu.Child(i).Object);
        // A missing part gives a null count, and null > 0 is false, so that case needs no test of
        // its own.
        if (_part.OrNull()?.configInfo.Count > 0)
        {
            Make(title).SetData(Locale.GetText(TitleOf(_part!.assetTypeKey)));
            AddColours();
            AddPatterns();
        }

        // The list still holds cells from before the menu was emptied, so it is cleared and filled
        // from the new children.
        Cells.Clear();
        menu.Object.AllInChildren(Cells);
    }

    /// <summary>
    /// Socks, shoes and accessories have titles of their own; every other type shares the last one.
    /// </summary>
    static string TitleOf(AssetTypeKey type) => type switch
    {
        AssetTypeKey.accessories => LocaleKey.AssetPropertyCustomizePanel_OnEnter_clothesText1,
        AssetTypeKey.clothesSocks => LocaleKey.AssetPropertyCustomizePanel_OnEnter_clothesText2,
        AssetTypeKey.clothesShoes => LocaleKey.AssetPropertyCustomizePanel_OnEnter_clothesText3,
        _ => LocaleKey.AssetPropertyCustomizePanel_OnEnter_clothesText4,
    };

    T Make<T>(T template) where T : EngineObject => Copy(template, scrollPanel.Content);

    void AddColours()
    {
        // Shines are matched by what is left of the id without its prefix: pid_clothes_color2 and
        // pid_specular_color2 both leave "2". A colour without such a partner gets null and is
        // shown alone.
        var shines = IdsWith(Shine, type_color);
        foreach (var (i, id) in IdsWith(Colour, type_color).Index())
        {
            // A shine belongs to the colour whose id ends alike.
            var shine = shines.FindLast(shine => shine.Replace(Shine, "") == id.Replace(Colour, ""));
            AddColour(LocaleKey
                .AssetPropertyCustomizePanel_OnEnter_colorChangeButton_FindPart_AssetPropertyCell_informationText_text,
                i, id, shine);
        }
    }

    void AddPatterns()
    {
        // Paired by rank, whatever their numbers are.
        var (patterns, colors) = (InOrder("pattern", type_texture_name), InOrder("color", type_color));
        // Scales are sorted like the patterns, so ids that end in 2 and 4 take ranks 0 and 1 and
        // go to the first and second group.
        var (widths, heights) =
            (InOrder("tillingx", type_texture_scale_x), InOrder("tillingy", type_texture_scale_y));
        // A group needs both a pattern and a colour: three patterns with two colours make two
        // groups, and the third pattern gets no cell.
        var count = Math.Min(patterns.Count, colors.Count);
        if (count == 0) return;

        Make(spaceLine);
        Make(title).SetData(Locale.GetText(LocaleKey
            .AssetPropertyCustomizePanel_OnEnter_SpawnCopy_FindPart_AssetPropertyCell_informationText_text));
        for (var i = 0; i < count; i++)
        {
            // The line above the title already opens the section, so further lines only stand
            // between groups.
            if (i > 0) Make(spaceLine);
            var group = new FaceProperty(AddPattern(i, patterns[i]), AddColour(LocaleKey
                .AssetPropertyCustomizePanel_OnEnter_colorChangeButton_FindPart_AssetPropertyCell_informationText_text1,
                i, colors[i]));
            // Scales are optional. With two groups and one width, only the first group gets a
            // width slider.
            if (i < widths.Count)
            {
                group.Add(AddSlider(
                    LocaleKey.AssetPropertyCustomizePanel_OnEnter_sliderChangeButton_sliderText_text,
                    widthSprite, widths[i]));
            }

            if (i < heights.Count)
            {
                group.Add(AddSlider(
                    LocaleKey.AssetPropertyCustomizePanel_OnEnter_sliderChangeButtons_sliderText_text,
                    heightSprite, heights[i]));
            }

            // Comes last, once the sliders that exist have joined the pattern and colour in the
            // group.
            group.CheckIsEmpty();
        }
    }

    ColorChangeButton AddColour(string name, int number, string id, string? shine = null)
    {
        var cell = Make(colorCell);
        // Numbers count from zero in the loops but from one in the captions, so number 0 reads as
        // 1.
        cell.colorText.Text = Locale.GetText(name, number + 1);
        cell.SetData(null, Avatar, [_part], [id], showAlpha: false, specularIds: shine == null ? null : [shine]);
        return cell;
    }

    PatternChangeButton AddPattern(int number, string id)
    {
        var cell = Make(patternCell);
        cell.patternText.Text = Locale.GetText(LocaleKey
            .AssetPropertyCustomizePanel_OnEnter_patternChangeButton_FindPart_AssetPropertyCell_informationText_text,
            number + 1);
        cell.SetData(Avatar, [_part], [id], haveNoneSelection: true);
        return cell;
    }

    /// <summary>
    /// The slider works through a changer that is bound to this part and this one id; it is
    /// initialised before the cell receives it.
    /// </summary>
    SliderChangeButton AddSlider(string name, Sprite icon, string id)
    {
        var (cell, changer) = (Make(sliderCell), new SliderValueChangerShaderParam());
        cell.Init(Locale.GetText(name), icon);
        changer.Init(Avatar, [_part!], [id]);
        cell.SetValueChanger(changer);
        cell.onClickAction = OnClickCell;
        return cell;
    }

    /// <summary>The different ids that contain these words, in the part's order.</summary>
    List<string> IdsWith(string words, AssetConfigInfoType type) =>
        [.. _part!.configInfo.Where(info => info.type == type && info.id?.Contains(words) == true)
            .Select(info => info.id!).Distinct()];

    /// <summary>By the digit at their end; without one first.</summary>
    List<string> InOrder(string word, AssetConfigInfoType type) =>
        [.. IdsWith("pid_texture_" + word, type).OrderBy(id => char.IsAsciiDigit(id[^1]) ? id[^1] : '0')];

    public class AssetPropertyCustomizeData
    {
        /// <summary>The part on the own avatar.</summary>
        public CharacterAssetInfoBase? assetInfo;

        /// <summary>The list that it was chosen from.</summary>
        public string assetList = "";
    }
}
