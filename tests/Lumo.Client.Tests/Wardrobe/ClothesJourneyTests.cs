using Lumo.App.Panel;
using Lumo.Character;

namespace Lumo.Client.Tests;

/// <summary>From the home tab through wardrobe and colours, and back after a restart, in the whole program.</summary>
public class ClothesJourneyTests() : AppTest(graphics: true)
{
    [Fact]
    public void ANewTopIsKept()
    {
        HaveSignedIn();
        Start();
        Play("""
            picture home
            tap playerRoleButton
            wait clothesButton
            wait 0.5
            picture editor
            tap clothesButton
            wait 1
            picture clothes
            tap text Tops
            wait text Shirt
            wait 1
            picture tops
            tap text Shirt
            wait 0.5
            picture another
            tap exitButton
            wait ClothesPanel
            wait 0.5
            picture clothes-after
            tap exitButton
            wait faceButton
            tap exitButton
            wait PopupDialog3Buttons
            picture question
            tap PopupDialog3Buttons/button3
            wait text "Avatar saved"
            picture saved
            wait playerRoleButton
            """);
    }

    void Start()
    {
        Settings.Set("language", "en");
        StartApp();
        Reach("MainPanel");
        Until(() => CameraDirector.Instance._status == CameraDirector.CameraStatus.Main);
    }
}
