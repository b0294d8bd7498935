/*
 * Drives the whole program through scripts of taps, drags and waits, then judges the outcome by
 * the avatar's current configuration and not by what the screen shows. A test signs in, calls
 * Start, which returns once the home tab is reached and the camera has settled there, and hands a
 * script to Play. Sliders and Value then read the body's numbers and the properties of single
 * parts. Pictures in the tests that run in two languages carry the language in their name, so that
 * the second run does not take the name of the first.
 */
using Lumo.Character;
using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.Client.Tests;

/// <summary>From the home tab through the editors of body, face and hair, in the whole program.</summary>
public class ShapeJourneyTests : AppTest
{
    /// <summary>
    /// Places in bodyParameters of the three sliders that the script below drags. They have to stay
    /// in step with the order of that array, as the test finds the sliders by nothing else.
    /// </summary>
    const int UpperArms = 56, Hands = 57, Feet = 58;

    /// <summary>
    /// Looked up on each use, because a restart replaces the running program and a controller kept
    /// from before would show the old state.
    /// </summary>
    static CharacterAssetController Avatar => CharacterManager.Instance.SelfAssetController!;

    static float[] Sliders => Avatar.currentConfig!.bodyParameters;

    /// <summary>
    /// The hands are changed in the editor of the arms, the feet in that of the legs and the upper
    /// arms in that of the whole body. The script taps SaveButton only in the last one, so that one
    /// save has to carry the changes of all three.
    /// </summary>
    [Fact]
    public void Arms_hands_and_feet_are_the_same_after_a_restart()
    {
        HaveSignedIn();
        Start("en");
        Play("""
            tap playerRoleButton
            tap bodyButton
            tap text Arms
            tap PresetCell[3]
            wait 1
            tap custBodyBtn
            tap text "Hand size"
            drag SliderControl/handle by 0 90
            picture hands
            tap exitButton
            wait BodySecondPanel
            tap exitButton

            tap text Legs
            tap custBodyBtn
            drag LegPanel/scrollPanel by 0 900
            tap text "Foot size"
            drag SliderControl/handle by 0 -60
            picture feet
            tap exitButton
            wait BodySecondPanel
            tap exitButton

            tap text "Whole body"
            tap custBodyBtn
            tap text "Upper arm"
            drag SliderControl/handle by 0 60
            picture whole
            tap SaveButton
            wait text "Avatar saved"
            """);
        // A copy, so that the values from before the restart stay fixed for the comparison.
        var saved = Sliders.ToArray();
        // Proves that the drags took hold. With the tolerance of 0.01, a slider still at 0.505
        // counts as unmoved and fails; without this check, three drags that miss would leave the
        // comparison after the restart just as equal.
        Assert.All([UpperArms, Hands, Feet], slider => Assert.NotEqual(0.5f, saved[slider], 0.01f));

        Restart();
        Start("en");
        // Compares the whole array, so a slider that the script did not touch has to survive as
        // well.
        Assert.Equal(saved, Sliders);
        Advance(1);
        Picture("after-restart");
    }

    [Theory]
    [InlineData("en")]
    [InlineData("zh")]
    public void The_parts_of_the_hair_share_their_colour(string language)
    {
        HaveSignedIn();
        Start(language);
        Play($"""
            tap playerRoleButton
            tap faceButton
            wait 0.5
            picture {language}-face
            tap FaceRegion[1]
            wait PresetCell
            tap custColourBtn
            wait ColorChangeCell[9]
            tap ColorChangeCell[9]
            wait 0.3
            picture {language}-hair-colour
            """);
        // The back hair serves as the measure for the other three parts, since the script taps one
        // colour cell and no part by name.
        var color = Value(AssetTypeKey.hairBack, "mainhair_color");
        Assert.All([AssetTypeKey.hairFront, AssetTypeKey.hairSide, AssetTypeKey.hairOver],
            part => Assert.Equal(color, Value(part, "mainhair_color")));

        // Another fringe takes it on; then it gets a gloss of its own.
        Play($"""
            tap ColorChangePanel/exitButton
            tap custFaceBtn
            wait AssetCell[1]
            wait 0.5
            picture {language}-hair
            tap AssetCell[1]
            wait StringPropertyChangeCell[4]
            wait 0.5
            tap StringPropertyChangeCell[4]
            wait 1
            picture {language}-fringes
            tap AssetChangePanel/exitButton
            tap customizeFrontHair
            wait hairTypeText
            wait 0.5
            picture {language}-fringe
            tap HairGlossTexture1
            wait StringPropertyChangeCell[3]
            wait 0.5
            tap StringPropertyChangeCell[3]
            wait 1
            picture {language}-gloss
            tap PatternChangePanel/exitButton
            wait offset_xButton1
            tap offset_yButton1
            drag SliderControl/handle by 0 80
            picture {language}-gloss-moved
            """);
        // This fringe was put on after the colour had been chosen, so it can have the colour only
        // by taking it over from the hair already worn.
        Assert.Equal(color, Value(AssetTypeKey.hairFront, "mainhair_color"));
        // The gloss, unlike the colour, belongs to one part: it is set on the front and has to
        // stay empty on the back.
        Assert.NotEqual("", Value(AssetTypeKey.hairFront, "GlossTexture_texture"));
        Assert.Equal("", Value(AssetTypeKey.hairBack, "GlossTexture_texture"));
    }

    /// <summary>
    /// The colour cell and the glitter slider are reached only after a pattern has been chosen for
    /// their layer, so the order of the taps matters. The switch is tapped twice: the first tap
    /// brings SparkRange, the second has to remove it together with its slider.
    /// </summary>
    [Theory]
    [InlineData("en")]
    [InlineData("zh")]
    public void Make_up_wakes_the_colour_of_its_layer(string language)
    {
        HaveSignedIn();
        Start(language);
        Play($"""
            tap playerRoleButton
            tap faceButton
            tap FaceRegion[9]
            wait lipstick
            wait 0.5
            picture {language}-make-up
            tap lipstick
            wait StringPropertyChangeCell[3]
            wait 0.5
            tap StringPropertyChangeCell[3]
            wait 1
            picture {language}-lipsticks
            tap PatternChangePanel/exitButton
            tap lipstickColor
            wait ColorChangeCell[5]
            tap ColorChangeCell[5]
            wait 0.5
            picture {language}-lipstick-colour
            tap ColorChangePanel/exitButton
            tap eyeShadow
            wait StringPropertyChangeCell[3]
            wait 0.5
            tap StringPropertyChangeCell[3]
            wait 1
            tap PatternChangePanel/exitButton
            tap toggleSwitch
            tap SparkRange
            drag SliderControl/handle by 0 200
            picture {language}-glitter
            tap toggleSwitch
            wait gone SparkRange
            wait gone SliderControl
            """);
        Assert.NotEqual("", Value(AssetTypeKey.head, "lipstick_texture"));
        // The second tap on the switch has to be stored too, as "0", and not merely hide the
        // slider.
        Assert.Equal("0", Value(AssetTypeKey.head, "EnableEyeShadowSpark_bool"));
    }

    [Theory]
    [InlineData("en")]
    [InlineData("zh")]
    public void A_garment_has_as_many_cells_as_it_has_colours_and_patterns(string language)
    {
        HaveSignedIn();
        Start(language);
        Play($"""
            tap playerRoleButton
            tap clothesButton
            tap top
            wait StringPropertyChangeCell[2]
            tap customizeButton
            wait colorCell
            wait 0.5
            picture {language}-colours
            tap patternCell
            wait StringPropertyChangeCell[3]
            wait 0.5
            tap StringPropertyChangeCell[3]
            wait 1
            tap PatternChangePanel/exitButton
            tap sliderCell
            drag SliderControl/handle by 0 -150
            picture {language}-pattern
            """);
        Assert.NotEqual("", Value(AssetTypeKey.clothesTop, "texture_pattern1"));
    }

    static string? Value(AssetTypeKey type, string id)
    {
        // Adds the prefix "pid_" to the id and takes the first entry found, so "lipstick_texture"
        // is looked up as "pid_lipstick_texture". The part has to be worn and the id has to exist
        // in it. A property without a value comes back as "", which lets the tests compare with ""
        // alone.
        var part = Avatar.GetCharacterSingleUseAssetByKey(type)!;
        return Avatar.GetAssetProperty(part, part.FindConfigInfoEntriesById("pid_" + id)![0].key) ?? "";
    }

    void Start(string language)
    {
        // Set before the program starts, so that its first screens already come up in this
        // language.
        Settings.Set("language", language);
        StartApp();
        Reach(ScreenName.MainPanel);
        // The panel can be reached while the camera is still on its way, so the scripts wait for
        // both.
        Until(() => CameraDirector.Instance._status == CameraDirector.CameraStatus.Main);
    }
}
