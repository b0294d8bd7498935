using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.Character;

namespace Lumo.Client.Tests;

/// <summary>From the home tab through the editors and back, in the whole program.</summary>
public class ShapeJourneyTests() : AppTest(graphics: true)
{
    const int UpperArms = 56, Hands = 57, Feet = 58;

    static float[] Values => CharacterManager.Instance.SelfAssetController!.currentConfig!.bodyParameters;

    [Fact]
    public void ArmsHandsAndFeetAreTheSameAfterARestart()
    {
        HaveSignedIn();
        Start();
        Panels.PushPanel("BodyPanel");
        Play("""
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
            wait custBodyBtn
            picture whole
            tap custBodyBtn
            tap text "Upper arm"
            drag SliderControl/handle by 0 60
            tap SaveButton
            wait text "Avatar saved"
            """);
        var saved = Values.ToArray();
        Assert.All([UpperArms, Hands, Feet], slider => Assert.NotEqual(0.5f, saved[slider], 0.01f));

        Restart();
        Start();
        Assert.Equal(saved, Values);
        Picture("after-restart");
    }

    void Start()
    {
        Settings.Set("language", "en");
        StartApp();
        Reach("MainPanel");
        Until(() => CameraDirector.Instance._status == CameraDirector.CameraStatus.Main);
    }
}
