/*
 * Gives panel tests a loaded start scene and probe panels and popups whose lifecycle calls can be
 * recorded and broken. Define and PushPopup build a template and register it with the manager,
 * which makes the live panel from it. Each probe override goes through Note, which adds the call
 * to Calls and then runs the hook of that name, if there is one. Calls and Hooks are static
 * because the probes reach them without knowing the test.
 */
using Lumo.App;
using Lumo.App.Panel;

namespace Lumo.Client.Tests;

/// <summary>The start scene with panels and popups that write down every call, and throw where a test says.</summary>
public abstract class PanelTest : ClientTest
{
    protected PanelTest()
    {
        // The static lists outlive a test, and xUnit constructs the class anew for each one, so
        // this is where leftovers go.
        Calls.Clear();
        Hooks.Clear();
        LoadDemo();
    }

    /// <summary>Such as "A.OnLoad".</summary>
    internal static List<string> Calls { get; } = [];

    /// <summary>Run inside the call of that name.</summary>
    internal static Dictionary<string, Action> Hooks { get; } = [];

    protected static UIPanelManager Panels => UIPanelManager.Instance;

    protected static UIPopupPanelManager Popups => UIPopupPanelManager.Instance;

    /// <summary>
    /// Bottom panel first, such as "A B", without the suffix that copies of a template carry.
    /// </summary>
    protected static string Stack => string.Join(' ', Panels.Panels.Select(panel => panel.Name.Replace("(Clone)", "")));

    internal static void Note(Component caller, string call)
    {
        call = $"{caller.Name.Replace("(Clone)", "")}.{call}";
        // Recorded before the hook runs, so a call that throws is still in the list.
        Calls.Add(call);
        Hooks.GetValueOrDefault(call)?.Invoke();
    }

    /// <summary>The calls since the last time.</summary>
    protected static string TakeCalls()
    {
        var calls = string.Join(' ', Calls);
        Calls.Clear();
        return calls;
    }

    /// <summary>
    /// One second outlasts the probes' own delays of 0.1 to 0.3 seconds.
    /// </summary>
    protected static void Settle() => Advance(1);

    protected void Break(string call)
    {
        AllowLogged("broken on purpose");
        // Stays armed and throws at each such call until Hooks is cleared.
        Hooks[call] = () => throw new InvalidOperationException("broken on purpose");
    }

    /// <summary>
    /// Names that begin with "Stage" animate themselves, those with "Up" come from the bottom, "Still" ones do not
    /// move.
    /// </summary>
    protected static void Define(string name)
    {
        var template = Template<ProbePanel>(name);
        // Only the start of the name counts, so "Stage2" and "StageTwo" behave like "Stage".
        template.managedAnimation = !name.StartsWith("Stage");
        template.animationType = name.StartsWith("Up") ? AnimationType.PushFromBottom
            : name.StartsWith("Still") ? AnimationType.None : AnimationType.PushFromSide;
        Panels.panelDic.Add(name, template);
    }

    protected static void Open(string names)
    {
        foreach (var name in names.Split(' '))
        {
            Define(name);
            Assert.True(Panels.PushPanel(name));
            // A push during a transition is refused, so each one has to end before the next.
            Settle();
        }
        Calls.Clear();
    }

    protected static ProbePopup PushPopup(string name)
    {
        Popups.panelLib.Add(name, Template<ProbePopup>(name));
        Popups.PushPanel(name);
        return (ProbePopup)Popups.FindPanelWithPanelType(name)!;
    }

    /// <summary>A real page, with its title bar and back button, under another class and name.</summary>
    static T Template<T>(string name) where T : Component
    {
        var root = SceneObject.NewTemplate(name, rect: true);
        (root.Rect.AnchorMin, root.Rect.AnchorMax, root.Rect.SizeDelta) = (Vector2.Zero, Vector2.One, Vector2.Zero);
        // Copies the inside of a real page, so that scripts tap a real back button at its real
        // place.
        var page = EngineObject.Copy(Assets.Load<SceneObject>("UIPanels/SettingChangePanel")!.Node.Child(0), root.Node);
        var title = page.InChildren<Label>()!;
        title.Text = name;
        // The probe replaces the page's own class, so the title bar is handed its button here.
        root.Add<TitleBar>().exitButton = page.InChildren<Button>();
        return root.Add<T>();
    }
}

public class ProbePanel : BasePanel
{
    public bool stays;

    public override bool CanPopPanel()
    {
        // The key has no panel name, and the call is not recorded, so it does not show up in the
        // expected lifecycle strings.
        PanelTest.Hooks.GetValueOrDefault("CanPopPanel")?.Invoke();
        return !stays;
    }

    public override void OnLoad(object? data) => PanelTest.Note(this, "OnLoad");

    public override void OnBeforeEnter() => PanelTest.Note(this, "OnBeforeEnter");

    public override void OnEnter() => PanelTest.Note(this, "OnEnter");

    public override void OnBeforeExit() => PanelTest.Note(this, "OnBeforeExit");

    public override void OnExit() => PanelTest.Note(this, "OnExit");

    public override void OnUnload() => PanelTest.Note(this, "OnUnload");

    public override void StartEnterAnimation() => Animate("StartEnterAnimation");

    public override void StartExitAnimation() => Animate("StartExitAnimation");

    public override void MandatoryExit()
    {
        PanelTest.Note(this, "MandatoryExit");
        base.MandatoryExit();
    }

    /// <summary>
    /// Stands in for a panel's own animation: it jumps into place and reports the end 0.2 seconds
    /// later. If the hook throws, neither happens, and the manager has to finish without a report.
    /// </summary>
    void Animate(string call)
    {
        PanelTest.Note(this, call);
        Node.LocalPosition = Vector3.Zero;
        After(0.2f, () => UIPanelManager.Instance.PanelFinishedAnimation(this));
    }
}

public class ProbePopup : SubPopupPanel
{
    public override void OnLoad(object? data) => PanelTest.Note(this, "OnLoad");

    public override void OnBeforeEnter() => PanelTest.Note(this, "OnBeforeEnter");

    public override void OnEnter() => PanelTest.Note(this, "OnEnter");

    public override void OnBeforeExit() => PanelTest.Note(this, "OnBeforeExit");

    public override void OnExit() => PanelTest.Note(this, "OnExit");

    public override void OnUnload() => PanelTest.Note(this, "OnUnload");

    public override void StartEnterAnimation()
    {
        PanelTest.Note(this, "StartEnterAnimation");
        // The delay keeps the popup entering for a while, so that other actions can fall into that
        // time.
        After(0.3f, base.StartEnterAnimation);
    }

    public override void StartExitAnimation()
    {
        PanelTest.Note(this, "StartExitAnimation");
        // Does not call the base method. That one runs from PlaySelfExitAnimation, 0.1 seconds
        // after the slide is noted.
        PopThisSubPanel(panelType, isPop);
    }

    public override void PlaySelfExitAnimation(bool isPop)
    {
        PanelTest.Note(this, "Slide");
        After(0.1f, base.StartExitAnimation);
    }
}
