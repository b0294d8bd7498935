/*
 * Binds one screen of cells to all four hair parts at once, so that a colour, slider or texture
 * here stands for back, front, side and over hair together. BindCells pairs cells, property ids
 * and part types by position. One look per part is kept in _looks: OnBeforeExit reads it from the
 * avatar, Adjust hands it to the editor of that part, and HairAsssetChangeCallBack copies one onto
 * a newly chosen part.
 */
using Lumo.Character;
using static Lumo.Character.CharacterAssetInfoBase;
using static Lumo.Character.CharacterAssetInfoBase.AssetTypeKey;

namespace Lumo.App.Panel;

/// <summary>The four parts of the hair, and what they have in common.</summary>
public class HairCustomizePanel : CellPanel
{
    /// <summary>
    /// Back hair has to stand first: _looks keeps this order, and the search for a common look
    /// takes the first that is not empty.
    /// </summary>
    static readonly AssetTypeKey[] All = [hairBack, hairFront, hairSide, hairOver];

    public Hair_HighDataButton customizeFrontHair, customizeEndHair, customizeSideHair, customizeOverHair;
    public ColorChangeButton MainHairColor, HairSideColor, outlineColor;
    public SliderChangeButton rimliftSliderButton, Color2GradientButton, DetailMixButton, outlineSlider;

    /// <summary>Gloss, more gloss, shade and more shade.</summary>
    public PatternChangeButton[] HairGlossTexture;

    readonly HairHighCustomizeData[] _looks = Array.ConvertAll(All, type => new HairHighCustomizeData(type));
    readonly List<AssetChangeButton> _parts = [];

    /// <summary>A half-finished haircut can be saved while it is looked at.</summary>
    protected override Component StaysWithAvatar => SaveButton;

    protected override bool AddsUpScrolling => true;

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        scrollPanel.Content.Object.AllInChildren(_parts);
        customizeEndHair.SetData(() => Adjust(hairBack));
        customizeFrontHair.SetData(() => Adjust(hairFront));
        customizeSideHair.SetData(() => Adjust(hairSide));
        customizeOverHair.SetData(() => Adjust(hairOver));
    }

    public override void OnBeforeExit()
    {
        if (!Avatar) return;
        // A part that is not worn is read from the back hair, so its look is filled too; with
        // neither worn, it keeps what it held.
        foreach (var look in _looks) look.GetHairProperty(Avatar);
    }

    protected override void BindCells()
    {
        // Pairs by position, so the choosers must stand in the order front, back, side, over,
        // which differs from All.
        foreach (var (cell, (type, list)) in _parts.Zip(
            [(hairFront, "front"), (hairBack, "back"), (hairSide, "side"), (hairOver, "over")]))
        {
            Pinch.RefreshLoadAsset(type, cell, "assetlist_hair_" + list, haveNone: true, haveDisplayName: false,
                part => HairAsssetChangeCallBack(part).Forget());
        }

        Bind(MainHairColor, "hair_color", HairHighCustomizeData.MainColor, HairHighCustomizeData.StartColor);
        Bind(HairSideColor, "endhair_color", "pid_endhair_color");
        Bind(outlineColor, "hairline_color", "pid_HairOutLineBaseColor_color");
        Bind(rimliftSliderButton, "pid_RimLift_float");
        Bind(Color2GradientButton, "pid_Color2Gradient_float");
        Bind(DetailMixButton, "pid_DetailMix_float");
        Bind(outlineSlider, "pid_HairOutLine_float");
        foreach (var (cell, layer) in HairGlossTexture.Zip(HairHighCustomizeData.Layers))
        {
            // The back hair comes last: the cell shows its texture.
            Pinch.RefreshLoadPattern(cell, Each($"pid_{layer}_texture"), [hairFront, hairSide, hairOver, hairBack],
                null, "patternlist_cn_GlossTexture", haveNone: true);
        }
    }

    static string[] Each(string id) => Array.ConvertAll(All, _ => id);

    /// <summary>
    /// Types and ids pair up by position: two ids give eight pairs, the four types with the first
    /// id, then the four again with the second.
    /// </summary>
    static void Bind(ColorChangeButton cell, string list, params string[] ids) => Pinch.RefreshChangeColor(
        "colorlist_" + list, cell, [.. ids.SelectMany(_ => All)], [.. ids.SelectMany(Each)], showAlpha: false);

    void Bind(SliderChangeButton cell, string id) =>
        Pinch.SetShaderSlider(cell, Each(id), All, null, null, OnClickCell);

    void Adjust(AssetTypeKey type) => UIPanelManager.Instance.PushPanel(
        ScreenName.Hair_HighCustomizePanel, Array.Find(_looks, look => look.assetTypeKey == type));

    /// <summary>A new part looks like the rest of the hair, which means the back hair if there is one.</summary>
    async Task HairAsssetChangeCallBack(CharacterAssetInfoBase? part)
    {
        // Without a part, or before any look has been read, nothing is copied.
        if (part && Avatar && Array.Find(_looks, look => !look.empty) is { } common)
            await common.PutOn(Avatar, part, fromOneColour: true);
    }
}
