using System.Text.RegularExpressions;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.NativeServices;
using static Lumo.App.Share.AboutSharePop;

namespace Lumo.App.Share;

/// <summary>Shares posts on other platforms, as far as the share service offers them.</summary>
public class ShareManager : MonoSingleton<ShareManager>
{
    public const string METHOD_WECHAT = "wechat", METHOD_MOMENT = "moment", METHOD_QQ = "qq", METHOD_QZONE = "qzone",
        METHOD_WEIBO = "weibo";

    const string MarkFolder = "/watermark3";
    const int Gone = 0, UnderReview = 2, TakenDown = 3;

    static readonly Regex Tag = new("<[^<>]*>");

    /// <summary>What other platforms cannot show.</summary>
    readonly List<Regex> _patten = [new(@"\p{Cs}"), new(@"\p{Co}"), new("[\u2702-\u27B0]")];

    static UIDialogManager Dialogs => UIDialogManager.Instance;

    /// <summary>The method of the first platform whose bit is set.</summary>
    public static string MethodOf(int flags)
    {
        string[] methods = [METHOD_WECHAT, METHOD_MOMENT, METHOD_QQ, METHOD_QZONE, METHOD_WEIBO];
        return methods[(int)Enum.GetValues<SharePlatform>().First(platform => (flags & Flag(platform)) != 0) - 1];
    }

    /// <summary>Whatever stands in the way is told to the user.</summary>
    public Task SharePost(string method, long postId) => Dialogs.WhileLoading(Share(method, postId));

    internal static string FilterLinkSymbol(string text) => Tag.Replace(text, "");

    /// <summary>The address of the copy with our mark.</summary>
    internal static string AddMarkLinkString(string url) => new UriBuilder(url)
    {
        Path = MarkFolder + new Uri(url).AbsolutePath
    }.Uri.AbsoluteUri;

    internal string BandEmoji(string text) => _patten.Aggregate(text, (left, signs) => signs.Replace(left, "*"));

    async Task Share(string method, long postId)
    {
        var info = await PrepareAndGetShareInfo(postId, method);
        if (!info.result) return;
        var post = info.postData!;
        var picture = post.type switch { 1 => post.stream, 2 => post.thumbnail, _ => "" };
        if (picture == "") return;

        var name = info.userInfo!.name;
        var isRestricted = post.visible != 0 || post.status == UnderReview;
        var title = TitleOf(method, name, isRestricted, post.word);
        var content = ContentOf(method, name, isRestricted, info);
        picture = isRestricted || picture == null ? Addresses.ShareLogo : AddMarkLinkString(picture);
        await LumoShareService.Instance.ShareWithMethod(method, title, content, info.shareUrl, picture);
    }

    static string TitleOf(string method, string name, bool isRestricted, string? word)
    {
        var (restricted, open) = method switch
        {
            METHOD_WECHAT or METHOD_MOMENT =>
                (LocaleKey.ShareManager_SharePost_title, LocaleKey.ShareManager_SharePost_title1),
            METHOD_QQ or METHOD_QZONE =>
                (LocaleKey.ShareManager_SharePost_title2, LocaleKey.ShareManager_SharePost_title3),
            _ => ("", "")
        };
        if (restricted == "") return "";
        return FilterLinkSymbol(isRestricted ? Locale.GetText(restricted, name) : word ?? Locale.GetText(open, name));
    }

    string ContentOf(string method, string name, bool isRestricted, ShareInfo info)
    {
        var uid = info.userInfo!.uid;
        return method switch
        {
            METHOD_WECHAT or METHOD_MOMENT => $"{name}\nUID:{uid}\n",
            METHOD_QZONE => " ",
            METHOD_QQ => BandEmoji(name),
            METHOD_WEIBO when isRestricted => Locale.GetText(LocaleKey.ShareManager_SharePost_text,
                FilterLinkSymbol(Locale.GetText(LocaleKey.ShareManager_SharePost_text_GetText, name)),
                info.shareUrl, name, uid),
            METHOD_WEIBO => Locale.GetText(LocaleKey.ShareManager_SharePost_text1, "", info.shareUrl, name, uid),
            _ => ""
        };
    }

    static async Task<ShareInfo> PrepareAndGetShareInfo(long id, string method)
    {
        var info = new ShareInfo();
        if (!LumoShareService.Instance.IsMethodAvailable(method))
            return Stop(LocaleKey.ShareManager_PrepareAndGetShareInfo_Toast, seconds: 2);

        info.postData = (await PostData.Fetch(id)).data;
        if (info.postData == null) return Stop(LocaleKey.ShareManager_PrepareAndGetShareInfo_Toast1);
        if (info.postData.status == Gone) return Stop(LocaleKey.ShareManager_PrepareAndGetShareInfo_Toast2);
        if (info.postData.status == TakenDown) return Stop(LocaleKey.ShareManager_PrepareAndGetShareInfo_Toast3);

        info.userInfo = (await HttpManager.Instance.GetUserInfoById($"{info.postData.user?.id}")).data;
        if (info.userInfo == null) return Stop(LocaleKey.ShareManager_PrepareAndGetShareInfo_Toast1);
        if (string.IsNullOrEmpty(await PostManagerTools.Instance.AddMark(id))) return info;

        info.shareUrl = (await HttpManager.Instance.GetShareUrl($"{id}")).data ?? "";
        info.result = info.shareUrl != "";
        return info.result ? info : Stop(LocaleKey.ShareManager_PrepareAndGetShareInfo_Toast4);

        ShareInfo Stop(string reason, float seconds = 1)
        {
            Dialogs.Toast(Locale.GetText(reason), seconds);
            return info;
        }
    }

    class ShareInfo
    {
        /// <summary>Everything needed is there.</summary>
        public bool result;

        public UserInformation? userInfo;
        public PostData? postData;
        public string shareUrl = "";
    }
}
