using static Lumo.Character.CharacterAssetInfoBase;
using static Lumo.Character.CharacterAssetInfoBase.AssetTypeKey;

namespace Lumo.App.Panel;

/// <summary>Ready-made looks for one region of the head, and the colour of regions that have one.</summary>
public class FaceSecondPanel : RegionPresetPanel
{
    const string Hair = ScreenName.HairCustomizePanel, Skin = ScreenName.FaceCustomizePanel;
    const string Brows = ScreenName.EyebrowCustomizePanel, Eyes = ScreenName.EyeCustomizePanel;

    public Button custFaceBtn;
    public ColorChangeButton custColourBtn;

    /// <summary>One over the other: the left one makes room when the eyes have two colours.</summary>
    public Image custLeft, custRight;

    /// <summary>Around the colour, and gone without one.</summary>
    public SceneObject mediumBox, footLine;

    protected override Button FineTune => custFaceBtn;

    protected override void BindCells()
    {
        mediumBox.Active = footLine.Active = Region is Hair or Skin or Brows or Eyes;
        switch (Region)
        {
            case Hair:
                Bind("hair_color", LocaleKey.FaceSecondPanel_OnBeforeEnter_custTitleText_text3,
                    [hairBack, hairFront, hairSide, hairOver],
                    "pid_mainhair_color", "pid_endhair_color", "pid_starthair_color");
                break;
            case Skin:
                Bind("skincolor", LocaleKey.FaceSecondPanel_OnBeforeEnter_custTitleText_text, [head, body],
                    "pid_bodycolor");
                break;
            case Brows:
                Bind("hair_color", LocaleKey.FaceSecondPanel_OnBeforeEnter_custTitleText_text2, [head],
                    "pid_eyebrow_color");
                break;
            case Eyes:
                Bind("eyeball_color", LocaleKey.FaceSecondPanel_OnBeforeEnter_custTitleText_text1, [head],
                    "pid_eyeball_L_color", "pid_eyeball_R_color", "pid_eyeball_L_color1", "pid_eyeball_R_color1");
                break;
        }

        ShowRightEye();
    }

    protected override void OnPresetWorn() => BindCells();

    protected override string? PresetListOf(string? region) => region switch
    {
        Hair => "presetlist_hair",
        Skin => "presetlist_face",
        Brows => "presetlist_eyebrow",
        Eyes => "presetlist_eyeball",
        ScreenName.NoseCutomizePanel => "presetlist_nose",
        ScreenName.MouthCustomizePanel => "presetlist_mouth",
        ScreenName.EyelidCustomizePanel => "presetlist_eyelid",
        ScreenName.EarCustomizePanel => "presetlist_ear",
        _ => null,
    };

    /// <summary>One colour for each of these properties on each of these parts.</summary>
    void Bind(string list, string label, AssetTypeKey[] parts, params string[] ids)
    {
        var pairs = ids.SelectMany(id => parts, (id, part) => (id, part)).ToArray();
        Pinch.RefreshChangeColor("colorlist_" + list, custColourBtn, Array.ConvertAll(pairs, pair => pair.part),
            Array.ConvertAll(pairs, pair => pair.id), showAlpha: false);
        custColourBtn.colorText.Text = Locale.GetText(label);
        custColourBtn.SelfAdaption();
    }

    void ShowRightEye()
    {
        custRight.Object.Active = Region == Eyes;
        custLeft.FillAmount = Region == Eyes ? 0.5f : 1;
        var worn = Avatar.OrNull()?.GetCharacterSingleUseAssetByKey(head);
        if (worn.OrNull()?.FindConfigInfoEntriesById("pid_eyeball_R_color") is not [var right, ..]) return;
        if (Character.ColorUtility.GetColorFromValue(BoundProperty.ValueOf(Avatar!, worn!, right), out var color))
            custRight.Color = color with { A = 1 };
    }
}
