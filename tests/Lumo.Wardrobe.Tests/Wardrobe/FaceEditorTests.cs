/*
 * Checks rules of the face editors that tie several properties together: two eyes that may differ,
 * mirrored pupils, and cells that sleep while the texture they shape is missing. Set changes the
 * head behind the panel's back, so a test then calls OnBeforeEnter to make an open panel look at
 * the head again. Value and CanBeTapped read the outcome.
 */
using Lumo.App.Panel;
using Lumo.Character;
using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.Client.Tests;

public class FaceEditorTests : EditorTest
{
    const string RightColor = "eyeball_R_color", LeftColor = "eyeball_L_color";

    CharacterAssetInfoBase Head => Avatar.GetCharacterSingleUseAssetByKey(AssetTypeKey.head)!;

    [Fact]
    public void Only_the_user_makes_two_different_eyes_alike()
    {
        Set(Avatar, Head, RightColor, "4C8DF5FF");
        Open<FacePanel>();
        Play("tap text Eyes\nwait custFaceBtn\nwait 0.5\npicture eyes");
        Play("tap custFaceBtn\nwait eachEye\npicture each-eye");
        // Opening the editor must neither align the eyes nor mark the avatar as changed; that
        // takes the tap on the toggle below.
        Assert.Equal((false, "4C8DF5FF"), (Avatar.configChanged, Value(RightColor)));

        Play("tap NoNormalToggle\nwait bothEyes\nwait gone eachEye");
        Until(() => Value(RightColor) == Value(LeftColor));
        Assert.True(Avatar.configChanged);
    }

    [Fact]
    public void The_eyes_move_as_mirrors_of_each_other()
    {
        var panel = Open<EyeCustomizePanel>();
        panel.pupilLeftRight.OnClick();
        SliderControl.currentSlider!._slider.Value = 0.2f;
        // One slider moves both pupils, with opposite signs for left and right.
        Assert.Equal(("0.2", "-0.2"), (Value("eyeball_L_offsetx"), Value("eyeball_R_offsetx")));

        // In hundredths this is -0.2, which would round to "-0"; the label has to show a plain
        // "0".
        SliderControl.currentSlider._slider.Value = -0.002f;
        Assert.Equal("0", SliderControl.currentSlider.num.Text);
    }

    [Fact]
    public void Without_a_line_the_nose_has_nothing_to_shape()
    {
        var nose = Open<NoseCutomizePanel>();
        Play("tap text Tip\nwait SliderControl");
        Set(Avatar, Head, "noseline_texture", "");
        nose.OnBeforeEnter();
        Play("wait gone SliderControl\npicture nose-without-line");
        Assert.False(CanBeTapped("Tip"));
    }

    [Fact]
    public void Glitter_wakes_with_the_first_eye_shadow()
    {
        Open<FacePanel>();
        var makeUp = Open<MakeUpCustomizePanel>();
        Assert.False(CanBeTapped("Glitter"));

        Set(Avatar, Head, "eyeshadow_texture", "pat_eyeshadow_01");
        makeUp.OnBeforeEnter();
        Play("tap toggleSwitch\nwait SparkRange\ntap SparkRange\nwait SliderControl\npicture glitter");
        Assert.Equal(("1", "1"), (Value("EnableEyeShadowSpark_bool"), Value("EnableEyeShadowLowSpark_bool")));
        Play("tap toggleSwitch\nwait gone SparkRange\nwait gone SliderControl");
    }

    static bool CanBeTapped(string cell)
    {
        var cells = new List<EditorCell>();
        Panels.GetCurrentPanel()!.AllInChildren(cells);
        var named = cells.First(one => one.InChildren<TextGraphic>()!.Text == cell);
        // A cell without a UiGroup can't be frozen and counts as tappable. A text that no cell
        // carries makes First throw.
        return !named.Get<UiGroup>().OrNull()?.Frozen ?? true;
    }

    /// <summary>
    /// Ids are given without their "pid_" prefix. The head must have an entry for the id, or the
    /// lookup fails.
    /// </summary>
    string? Value(string id) => Avatar.GetAssetProperty(Head, Head.FindConfigInfoEntriesById("pid_" + id)![0].key);
}
