using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.UI;
using Lumo.NativeServices;
using static Lumo.App.Share.AboutSharePop;

namespace Lumo.App.Share;

/// <summary>Does what was chosen in the share sheet of a post.</summary>
/// <param name="texts">The root of its texts' keys.</param>
sealed class PostMenu(PostDataSingleInstanced post, string texts)
{
    const int MostAttempts = 3;
    const double RetrySeconds = 1.5;

    static UIDialogManager Dialogs => UIDialogManager.Instance;

    /// <summary>What it offers for this post has nothing to do with sharing.</summary>
    public static bool IsOnlyMore(bool isOwn) => isOwn || LumoShareService.Instance.GetShareMethods() == null;

    public required Func<int, Task> ChangeVisible { get; init; }

    public required Func<Task> Delete { get; init; }

    /// <summary>For "not interested".</summary>
    public Func<Task>? Mute { get; init; }

    /// <param name="chosen">Of several bits the first one counts.</param>
    public async Task Do(int chosen)
    {
        if (chosen < 1) return;
        if (Has(SharePopType.copy)) Toast(0);
        else if (Has(SharePopType.save)) await Dialogs.WhileLoading(Save());
        else if (Has(SharePopType.permission)) AskWhoMaySee();
        else if (Has(SharePopType.delete)) await AskToDelete();
        else if (Has(SharePopType.notInterest)) await Dialogs.WhileLoading(Mute?.Invoke() ?? Task.CompletedTask);
        else if (Has(SharePopType.report)) Report();
        else await ShareManager.Instance.SharePost(ShareManager.MethodOf(chosen), post.id);

        bool Has(SharePopType type) => (chosen & Flag(type)) != 0;
    }

    void AskWhoMaySee() => Dialogs.ShowPermissionDialog(post.visible, visible =>
    {
        if (visible >= 0) Dialogs.WhileLoading(ChangeVisible(visible)).Forget();
    });

    async Task AskToDelete()
    {
        if (await Dialogs.Ask($"{texts}/ShowDialog2Buttons")) await Delete();
    }

    /// <summary>Ends on the page where it began.</summary>
    void Report()
    {
        var panels = UIPanelManager.Instance;
        panels.PushPanel(ScreenName.UserChooseReportPanel, new ReportData
        {
            type = ReportData.Post,
            sourceId = post.id,
            accusedId = post.user.id,
            reporterId = DataManager.Instance.userInfo?.id ?? 0,
            lastPanel = panels.GetCurrentPanelName() ?? ""
        });
    }

    /// <summary>Keeps a marked copy in the user's album.</summary>
    async Task Save()
    {
        var isFilm = PostMedia.IsFilm(post);
        if (!isFilm && !PostMedia.IsPicture(post)) return;
        if (await PostManagerTools.Instance.AddMark(post.id) is not { Length: > 0 } copy) return;

        var code = await Keep(copy, isFilm);
        var number = code switch { 0 => 4, -404 or -1 or -3 => 1, -1099 => 2, _ => 3 };
        Toast(isFilm ? number + 4 : number, code);
    }

    /// <summary>Asks the album again when it fails.</summary>
    static async Task<int> Keep(string copy, bool isFilm)
    {
        for (var attempt = 1; ; attempt++)
        {
            var album = LumoShare.Instance;
            var code = await (isFilm ? album.SaveVideoToUserAlbum(copy) : album.SaveImageToUserAlbum(copy));
            await Wait.Seconds(RetrySeconds);
            if (code == 0) return 0;
            if (attempt < MostAttempts) continue;
            EngineLog.Info($"The album answers {code}.");
            return code;
        }
    }

    void Toast(int number, int code = 0) =>
        Dialogs.Toast(Locale.GetText(number == 0 ? $"{texts}/Toast" : $"{texts}/Toast{number}", code), 2);
}
