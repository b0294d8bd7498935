/*
 * Edits the one hair part whose look object arrives as the panel's data. BindCells turns the type
 * of that look into an asset list and a title, binds the cells to this part alone, then has
 * BindLayer do the same for each layer of gloss or shade. The look is shared with the panel that
 * passed it: OnBeforeExit refreshes it from the avatar, and HairAssetChangeCallBack puts it on a
 * newly chosen part.
 */
using Lumo.Character;
using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.App.Panel;

/// <summary>One part of the hair: its colours, and four layers of gloss and shade.</summary>
public class Hair_HighCustomizePanel : CellPanel
{
    public Label hairTypeText;
    public AssetChangeButton hairAssetButton;
    public ColorChangeButton mainHairColorButton, startHairColorButton, sideHairColorButton;
    public SliderChangeButton startGradientButton, sideGradientButton;

    /// <summary>One for each layer.</summary>
    public PatternChangeButton[] HairGlossTexture;

    public ColorChangeButton[] HairGlossColor;

    /// <summary>The names of the last two are crossed: "tilling_y" is the width.</summary>
    public SliderChangeButton[] offset_xButton, offset_yButton, tilling_yButton, tilling_xButton;

    HairHighCustomizeData? _look;

    AssetTypeKey Type => _look?.assetTypeKey ?? AssetTypeKey.unknown;

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        _look = data as HairHighCustomizeData;
    }

    public override void OnBeforeExit()
    {
        if (Avatar) _look?.GetHairProperty(Avatar);
    }

    protected override void BindCells()
    {
        var (list, title) = Type switch
        {
            AssetTypeKey.hairFront => ("front", LocaleKey.Hair_HighCustomizePanel_OnEnter_hairTypeText_text2),
            AssetTypeKey.hairBack => ("back", LocaleKey.Hair_HighCustomizePanel_OnEnter_hairTypeText_text),
            AssetTypeKey.hairSide => ("side", LocaleKey.Hair_HighCustomizePanel_OnEnter_hairTypeText_text1),
            AssetTypeKey.hairOver => ("over", LocaleKey.Hair_HighCustomizePanel_OnEnter_hairTypeText_text3),
            _ => ("", ""),
        };
        // Without a look the type is unknown, and no cell is bound.
        if (list == "") return;
        hairTypeText.Text = Locale.GetText(title);
        Pinch.RefreshLoadAsset(Type, hairAssetButton, "assetlist_hair_" + list, haveNone: true, haveDisplayName: false,
            part => HairAssetChangeCallBack(part).Forget());

        Bind(mainHairColorButton, "hair_color", HairHighCustomizeData.MainColor);
        Bind(startHairColorButton, "starthair_color", HairHighCustomizeData.StartColor);
        Bind(sideHairColorButton, "endhair_color", "pid_endhair_color");
        Bind(startGradientButton, "pid_Color2Gradient_float");
        Bind(sideGradientButton, "pid_Color1Gradient_float");

        // Back hair that is off is only hidden.
        var isWorn = Avatar.OrNull()?.GetCharacterSingleUseAssetByKey(Type).OrNull()?.Object.Active == true;
        // The chooser is left out, so that a part can still be picked while none is worn.
        EditorCell[] ofHair =
            [mainHairColorButton, startHairColorButton, sideHairColorButton, startGradientButton, sideGradientButton];
        foreach (var cell in ofHair) cell.Allow(isWorn);
        // Each array of cells is indexed by layer, so it needs an entry for all four.
        for (var i = 0; i < HairHighCustomizeData.Layers.Length; i++) BindLayer(i, isWorn);
    }

    void BindLayer(int i, bool isWorn)
    {
        var layer = HairHighCustomizeData.Layers[i];
        Pinch.RefreshLoadPattern(HairGlossTexture[i], [$"pid_{layer}_texture"], [Type], null,
            "patternlist_cn_GlossTexture", haveNone: true);
        // The first two layers take the gloss colours, the last two the shade colours;
        // "DarkenTexture2" gives the id "pid_DarkenColor2_color".
        Bind(HairGlossColor[i], layer.StartsWith("Gloss") ? "hairgloss_color" : "hairDarkengloss_color",
            HairHighCustomizeData.ColorOf(layer), showAlpha: true);
        // In the order of PlacesOf: side, up, width, height. The width's id, with "tilling_x",
        // therefore meets tilling_yButton; swapping the last two would change the wrong axis.
        SliderChangeButton[] places = [offset_xButton[i], offset_yButton[i], tilling_yButton[i], tilling_xButton[i]];
        foreach (var (cell, id) in places.Zip(HairHighCustomizeData.PlacesOf(layer))) Bind(cell, id);

        HairGlossTexture[i].Allow(isWorn);
        // Colour and places act on a texture, so they also need one. The pattern cell is bound
        // before this, since its state is asked here.
        foreach (var cell in places.Append<EditorCell>(HairGlossColor[i]))
            cell.Allow(isWorn && !HairGlossTexture[i].empty);
    }

    void Bind(ColorChangeButton cell, string list, string id, bool showAlpha = false) =>
        Pinch.RefreshChangeColor("colorlist_" + list, cell, [Type], [id], showAlpha);

    void Bind(SliderChangeButton cell, string id) =>
        Pinch.SetShaderSlider(cell, [id], [Type], null, null, OnClickCell);

    /// <summary>A new part looks like the one before.</summary>
    async Task HairAssetChangeCallBack(CharacterAssetInfoBase? part)
    {
        // The roots keep the colour that was read, unlike in HairCustomizePanel, where they take
        // the main colour.
        if (part && Avatar && _look != null) await _look.PutOn(Avatar, part);
    }
}
