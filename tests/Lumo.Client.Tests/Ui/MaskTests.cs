using Lumo.App.Panel;
using Lumo.AssetBundles;

namespace Lumo.Client.Tests;

public class MaskTests : DialogTest
{
    [Fact]
    public void The_loading_dialog_stays_until_every_hold_is_released()
    {
        Dialogs.CloseLoadingDialog();
        var work = new TaskCompletionSource();
        var held = Dialogs.WhileLoading(work.Task);
        Dialogs.ShowLoadingDialog();
        Dialogs.CloseLoadingDialog();
        Look("mask-loading");
        Assert.True(Dialogs.dialogPresent && Screen.KeepAwake && !TapReachesPage());
        Until(() => AllocatedOver(30) == 0);

        Dialogs.ShowDialogMessageBox("", "Above the ring", "OK", null);
        Answer("button1");
        Assert.True(Dimming.Object.Active);

        work.SetException(new IOException());
        Assert.Throws<IOException>(() => Finish(held));
        Assert.False(Screen.KeepAwake);
        AssertFree();
    }

    [Fact]
    public void The_ring_follows_its_own_assets_and_then_spins()
    {
        var assets = AssetManager.Instance;
        Dialogs.ShowAssetLoadingDialog(new() { assets = ["old"] }, "");
        Dialogs.ShowAssetLoadingDialog(
            new() { assets = ["a", "b"] }, string.Concat(Enumerable.Repeat("Changing the background ", 9)));
        var dialog = Shown<AssetLoadingDialog>()!;
        var ring = dialog.dialogLoading.loadingImage;
        Assert.EndsWith("…", dialog.contentText.Text);
        Assert.Single(assets.onLoadingAsset!.GetInvocationList());

        var steps = new[] { ("old", 0.5f, 0f), ("a", 0.5f, 0.25f), ("a", -1, 0.25f), ("a", 7, 0.5f) };
        foreach (var (name, progress, fill) in steps)
        {
            assets.onLoadingAsset(name, progress);
            Assert.Equal(fill, ring.FillAmount);
        }

        assets.onFinishLoadAsset!("a", false);
        assets.onLoadingAsset("b", 0.5f);
        Look("mask-assets");
        Assert.Equal((0.75f, Quaternion.Identity), (ring.FillAmount, ring.Node.LocalRotation));

        assets.onLoadingAsset("b", 1);
        Frames(3);
        Assert.Equal(0.467f, ring.FillAmount);
        Assert.NotEqual(Quaternion.Identity, ring.Node.LocalRotation);
        Dialogs.CloseAssetLoadingDialog();
        AssertFree();
    }

    [Fact]
    public void The_reconnect_mask_survives_being_shown_during_its_exit()
    {
        Dialogs.ShowReconnectMask();
        Dialogs.HideReconnectMask();
        Advance(0.15);
        Dialogs.ShowReconnectMask();
        Dialogs.CloseLoadingDialog();
        Look("mask-reconnect");

        var mask = Shown<ReconnectMask>()!;
        Assert.Equal((1, 0.7f), (mask.contentText.Color.A, mask.background.Color.A));
        Assert.NotEqual("", mask.contentText.Text);
        Assert.False(TapReachesPage());
        Dialogs.HideReconnectMask();
        AssertFree();
    }

    [Fact]
    public void Window_mask_and_flash_leave_nothing_behind()
    {
        for (var i = 0; i < 2; i++)
        {
            Dialogs.ShowWindowMaskDialog();
            Assert.False(TapReachesPage());
            Dialogs.CloseWindowMaskDialog();
            Dialogs.PhotoMask();
            Assert.NotNull(SceneObject.Find("photoMask(Clone)"));
            AssertFree();
            Advance(0.1);
            Assert.Null(SceneObject.Find("photoMask(Clone)"));
        }
    }

    [Fact]
    public void Error_dialogs_answer_once_and_a_critical_one_comes_back()
    {
        var errors = UIErrorManager.Instance;
        var answered = errors.NetworkErrorAsync("The server does not answer.");
        Look("error-network");
        Assert.False(answered.IsCompleted);
        Answer("button1");
        Assert.True(answered.IsCompleted);

        errors.DownloadErrorWithCancel("hair_01", Answers.Add);
        errors.DownloadError("dropped", _ => Answers.Add(99));
        Look("error-download");
        Answer("button2");
        errors.DownloadError("hair_02", Answers.Add);
        Answer("button1");
        Assert.Equal([1, 0], Answers);
        AssertFree();

        errors.CriticalError("disk full");
        Answer("button1");
        Assert.Contains("disk full", Shown<PopupDialogMessageBox>()!.contentText.Text);
        Assert.True(Dialogs.dialogPresent && Dimming.Object.Active);
    }

    [Fact]
    public void The_retry_screen_stays_until_a_retry_succeeds_or_the_user_leaves()
    {
        var attempt = new TaskCompletionSource<bool>();
        Dialogs.ShowNetErrorRetryDialog(() => attempt.Task, () => Answers.Add(-1));
        Look("error-retry");
        Play("tap retryButton\nwait gone exitButton");
        attempt.SetException(new IOException("offline"));
        ExpectLogged("offline");
        foreach (var success in new[] { false, true })
        {
            attempt = new();
            Play("tap retryButton");
            attempt.SetResult(success);
        }

        AssertFree();
        Assert.Empty(Answers);

        Dialogs.ShowNetErrorRetryDialog(() => false, () => throw new InvalidOperationException("leaving"), "Sold out");
        Play("tap retryButton\nwait text \"Sold out\"\ntap exitButton");
        ExpectLogged("leaving");
        AssertFree();
    }
}
