/*
 * Puts a page that counts its taps below the dialogs of the start scene, so that a test can tell
 * whether a dialog still catches touches. Helpers let time advance after a tap or before a look,
 * because dialogs fade.
 */
using Lumo.App.Panel;
using Orvin.Framework.Localization;

namespace Lumo.Client.Tests;

/// <summary>The start scene with a plain page below the dialogs.</summary>
public abstract class DialogTest : ClientTest
{
    protected DialogTest()
    {
        // Comes before Show, which would otherwise load the scene itself, in English.
        LoadDemo(
            Environment.GetEnvironmentVariable("LUMO_LANGUAGE") == "zh"
                ? LanguageCode.ChineseSimplified
                : LanguageCode.English);
        var page = Show("UIDialogs/WindowMaskDialog");
        page.Name = "Page";
        page.InChildren<RawImage>()!.Object.Add<Button>().Clicked.Add(() => _pageTaps++);
        page.InChildren<RawImage>()!.TakesPointers = true;
    }

    int _pageTaps;

    protected static UIDialogManager Dialogs => UIDialogManager.Instance;

    protected static Image Dimming => SceneObject.Find("DialogRoot")!.Node.Find("DialogBG")!.Get<Image>()!;

    protected List<int> Answers { get; } = [];

    protected static T? Shown<T>() where T : Component => SceneObject.First<T>();

    /// <summary>Taps and lets the fade end.</summary>
    protected void Answer(string button)
    {
        Play("tap " + button);
        Advance(0.25);
    }

    protected void Look(string name)
    {
        Advance(0.35);
        Picture(name);
    }

    protected bool TapReachesPage()
    {
        // Only the difference counts, since earlier taps stay in the total.
        var before = _pageTaps;
        Play("tap 20 1400");
        return _pageTaps > before;
    }

    /// <summary>Nothing is left that holds the back key or catches touches.</summary>
    protected void AssertFree()
    {
        // A dialog that is still fading out could catch the tap.
        Advance(0.35);
        Assert.False(Dialogs.dialogPresent);
        Assert.True(TapReachesPage());
    }
}
