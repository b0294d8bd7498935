using System.Collections.Concurrent;
using Lumo.App.Data;
using Lumo.Server;

namespace Lumo.Client.Tests;

/// <summary>The start scene, a backend that is watched, and ways to become a user.</summary>
public abstract class AccountTest : ClientTest
{
    protected const string Ada = "13800000001", Ben = "13800000002";

    readonly ConcurrentQueue<SeenRequest> _seen = [];
    string _code = "";

    protected AccountTest(bool graphics = false) : base(graphics)
    {
        LoadDemo();
        Server.Switches.Requested += _seen.Enqueue;
        Server.CodeSent += sent => _code = sent.Code;
    }

    protected static DataManager Data => DataManager.Instance;

    protected static string DefaultAvatar => Outfit("cf_toon_default_character_config");

    protected IEnumerable<SeenRequest> Seen => _seen;

    protected static string Outfit(string name) =>
        File.ReadAllText(Path.Combine(ContentFolders.Source, "avatar", "outfits", $"{name}.json"));

    protected int Requests(string path) => _seen.Count(request => request.Path == path);

    protected IDisposable Fault(string path, Outcome outcome, string value = "", int times = 0) =>
        Server.Switches.Add(new Rule(path, outcome, value) { Times = times });

    /// <summary>Leaves the preferences as a former run would, with a user who has a name and an avatar.</summary>
    protected long StoreSignIn(string phone = Ada, string name = "Ada")
    {
        var (id, token) = Server.Switches.SignIn(phone, name, DefaultAvatar);
        Prefs.Set(LocalDataStore.UserIdKey, $"{id}");
        Prefs.Set(LocalDataStore.UserTokenKey, token);
        return id;
    }

    protected long SignIn()
    {
        var id = StoreSignIn();
        Assert.True(Finish(Data.Login()).success);
        return id;
    }

    protected string AskForCode(string phone)
    {
        Assert.True(Finish(HttpManager.Instance.VerificationCode(new WwwForm { { "phoneNumber", phone } })).Ok);
        return _code;
    }

    /// <summary>
    /// Starts a call whose request the server keeps waiting until the answer of this method is disposed.
    /// </summary>
    protected IDisposable Hold<T>(string path, Func<Task<T>> start, out Task<T> call)
    {
        var before = Requests(path);
        var rule = Fault(path, Outcome.Hold, times: 1);
        call = start();
        Until(() => Requests(path) > before);
        return rule;
    }
}
