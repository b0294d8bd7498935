/*
 * Loads the demo scene and checks what it must provide: localized texts, canvases of screen size,
 * the order of its layers, a shipped template and sprites found by path. The last test leaves the
 * scene aside and checks that a web call waits until the host table is ready.
 */
using Orvin.Framework.Localization;

namespace Lumo.Client.Tests;

public class StartSceneTests() : ClientTest(graphics: true)
{
    [Theory]
    [InlineData(LanguageCode.English, "Cancel")]
    [InlineData(LanguageCode.Chinese, "取消")]
    [InlineData(LanguageCode.ChineseSimplified, "取消")]
    public void The_built_texts_are_there_in_each_language(LanguageCode language, string cancel)
    {
        LoadDemo(language);
        Assert.Equal(cancel, LocalizationManager.Instance.GetText("Common/cancel"));
    }

    [Fact]
    public void Every_canvas_fills_the_screen()
    {
        LoadDemo();
        var screen = new Vector2(Screen.Width, Screen.Height);
        string[] canvases = ["PanelRoot", "PanelGround", "ToastRoot", "RecordingCanvas", "DefautLightBGCanvas"];
        Assert.All(canvases, name => Assert.Equal(screen, SceneObject.Find(name)!.Rect.Area.Size));
    }

    [Fact]
    public void The_dialog_layer_covers_the_panels_and_toasts_do_not()
    {
        LoadDemo();
        var button = new SceneObject("probe", SceneObject.Find("PanelRoot")!.Node, rect: true).Add<Button>();
        button.Rect.SizeDelta = new Vector2(200);
        var toast = new SceneObject("toast", SceneObject.Find("ToastRoot")!.Node, rect: true).Add<Button>();
        toast.Rect.SizeDelta = new Vector2(400);
        var clicks = 0;
        button.Clicked.Add(() => clicks++);

        // The larger toast lies over the button, yet this tap must reach it. Once the dialog
        // background is active, the same tap must be stopped, so the count stays at 1.
        Play("tap 540 1170");
        SceneObject.Find("DialogRoot")!.Node.Find("DialogBG")!.Object.Active = true;
        Play("tap 540 1170");
        Assert.Equal(1, clicks);
    }

    [Fact]
    public void A_shipped_template_shows_its_words_on_the_panels_canvas()
    {
        LoadDemo(LanguageCode.Chinese);
        Show("UIItems/AlertMessageBox");

        Play($"wait text \"{LocalizationManager.Instance.GetText("Common/cancel")}\"");
        Picture("template");
    }

    [Fact]
    public void Pictures_that_code_loads_by_path_are_built() => Assert.All(
        (string[])["LockIcon/GACHACOIN", "title_friendship/10", "WorldBubbleIcon/addFriend"],
        path => Assert.True(Assets.Load<Sprite>($"Texture/{path}") != null));

    [Fact]
    public void A_web_call_waits_for_a_backend_that_is_still_starting()
    {
        // Readiness is held back by hand. The server is started before the first check, so a call
        // that is still not done is waiting for this task and not for the server.
        var starting = new TaskCompletionSource();
        HostTable.Ready = starting.Task;
        using var call = new WebCall("HEAD", "https://www.lumo.test/ping");
        var sending = call.Send();
        StartServer();
        Frames();
        Assert.False(call.Done);

        starting.SetResult();
        Finish(sending);
        Assert.Equal(200, call.Status);
    }
}
