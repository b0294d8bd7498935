using System.Collections.Concurrent;
using System.Text.Json.Nodes;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.Server;

namespace Lumo.Client.Tests;

/// <summary>The whole program against its backend, from the first frame on.</summary>
public abstract class AppTest : ClientTest
{
    readonly ConcurrentQueue<SeenRequest> _requests = [];

    protected AppTest(bool graphics = false) : base(graphics, DrawSmall) =>
        Server.Switches.Requested += _requests.Enqueue;

    protected static Lumo.App.App Root => Lumo.App.App.Instance;

    protected static UIPanelManager Panels => UIPanelManager.Instance;

    /// <summary>Who <see cref="HaveSignedIn"/>.</summary>
    protected long Me { get; private set; }

    protected IEnumerable<SeenRequest> Requests => _requests;

    protected int Asked(string path) => _requests.Count(request => request.Path == path);

    protected static void HaveAgreed() => Prefs.Set("UserAgreement", "1");

    /// <summary>Leaves what an earlier run would have stored for an account with name and avatar.</summary>
    protected long HaveSignedIn()
    {
        var avatar = Path.Combine(Repository.Root, "content/avatar/outfits/cf_toon_default_character_config.json");
        (Me, var token) = Server.Switches.SignIn("13800000001", "Mira", File.ReadAllText(avatar));
        HaveAgreed();
        Prefs.Set(LocalDataStore.UserTokenKey, token);
        Prefs.Set(LocalDataStore.UserIdKey, $"{Me}");
        return Me;
    }

    /// <summary>The number that a query of the backend's database answers.</summary>
    protected long Stored(string query, params object[] values) =>
        Server.Backend.Db.Read(sql => sql.Number(query, values));

    /// <summary>The user's own, as the backend lists them.</summary>
    protected static JsonNode[] Posts()
    {
        var list = HttpManager.Instance.GetPostList("1", "20", null, $"{DataManager.Instance.userInfo!.id}");
        return [.. JsonNode.Parse(Finish(list).data!)!.AsArray()!];
    }

    protected static void Reach(string panel) =>
        Until(() => Panels.GetCurrentPanelName() == panel && !Panels.PanelChanging);

    protected static T Dialog<T>() where T : BaseDialog
    {
        Until(() => SceneObject.First<T>() != null);
        Advance(0.3);
        return SceneObject.First<T>()!;
    }

    /// <summary>Waits for a message box with this text and presses its button.</summary>
    protected void Confirm(string text)
    {
        var box = Dialog<PopupDialogMessageBox>();
        Assert.Equal(text, box.contentText.Text);
        Play("tap PopupDialogMessageBox/button1");
        Until(() => box == null || Loop.Quitting);
    }

    /// <summary>A journey draws thousands of frames, and no test reads their pixels.</summary>
    static void DrawSmall(EngineOptions options)
    {
        if (options.Output == Output.None || PictureFolder != null) return;
        options.PictureHeight /= 5;
        options.Arguments = [.. options.Arguments, "--film.height=120"];
    }
}
