/*
 * Drives the program through sign-in by phone, each step building on the one before: OpenWaysIn,
 * AskForCode, SignInByPhone, OpenNameStep. A step that returns a panel waits until it is on top
 * and has stopped changing. The codes that the backend sends reach the script through one shared
 * CodeVerb.
 */
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.Tool;
using Lumo.Character;
using Lumo.Desktop;
using Lumo.Server;
using Orvin.Framework.Localization;

namespace Lumo.Client.Tests;

/// <summary>The whole program before anybody has signed in, and the steps that a new user takes.</summary>
public abstract class SignInTest : AppTest
{
    protected const string Phone = "13800138000";

    readonly CodeVerb _codes = new();

    protected SignInTest(bool graphics = false) : base(graphics)
    {
        // Using Server starts the backend, so codes are heard before the program runs.
        Server.CodeSent += _codes.Hear;
        _codes.AddTo(Script);
    }

    protected static DataManager Account => DataManager.Instance;

    protected string LastCode => _codes.Last!;

    protected static T Top<T>() where T : BasePanel
    {
        Reach(typeof(T).Name);
        return (T)Panels.GetCurrentPanel()!;
    }

    /// <summary>Waits for a toast with these words, and for the user to have the screen back.</summary>
    protected static void Told(string words)
    {
        Until(() => SceneObject.First<Messagebox>().OrNull()?.messageText.Text.Contains(words) == true
            && !UIDialogManager.Instance.dialogPresent);
        // Replaces the words just found, so that a later wait for the same text cannot match this
        // toast.
        UIDialogManager.Instance.Toast("");
    }

    protected static void AwaitOwnAvatar() =>
        Until(() => CharacterManager.Instance.GetController().OrNull() is { PrepareFinish: true });

    protected static void ToldKey(string key) => Told(Locale.GetText(key));

    protected IDisposable Fault(string path, Outcome outcome, string value = "", int times = 0, int skip = 0) =>
        Server.Switches.Add(new Rule(path, outcome, value) { Times = times, Skip = skip });

    /// <summary>
    /// Throws if nothing was sent to the path.
    /// </summary>
    protected IReadOnlyDictionary<string, string> LastSent(string path) =>
        Requests.Last(request => request.Path == path).Fields;

    protected LoginPhonePanel OpenWaysIn(string region = "mainland")
    {
        // Region and agreement are stored before the start-up, which can then go straight to the
        // login panel.
        Settings.Set("region", region);
        HaveAgreed();
        StartApp();
        Reach(ScreenName.LoginStartPanel);
        // The panel can be current while the loading panel still covers it.
        Until(() => !Root.loadingPanel!.Object.Active);
        Panels.PushPanel(ScreenName.LoginPhonePanel);
        return Top<LoginPhonePanel>();
    }

    protected LoginCodePanel AskForCode()
    {
        OpenWaysIn();
        Play($"type {Phone}\nkey enter");
        return Top<LoginCodePanel>();
    }

    protected void SignInByPhone()
    {
        AskForCode();
        Play("code");
    }

    protected LoginMessage_NamePanel OpenNameStep()
    {
        SignInByPhone();
        Play("tap femaleToggle\ntap LoginMessage_SexPanel/nextButton");
        return Top<LoginMessage_NamePanel>();
    }

    /// <summary>
    /// Selects the old text first, so that typing replaces it.
    /// </summary>
    protected void Retype(string text) => Play($"wait 0.05\nkey ctrl+a\ntype \"{text}\"");
}
