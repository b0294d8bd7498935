using Lumo.App.UI;

namespace Lumo.App;

/// <summary>
/// The foot of a screen in the world: a line to say, or the sheet of motions. While either is in use, the screen's own
/// controls make way.
/// </summary>
public class WorldBottomInput : Component
{
    const float ModeSeconds = 0.3f, BusyWidth = 720;

    static readonly Color IdleGround = new(34 / 255f, 34 / 255f, 34 / 255f, 76 / 255f), IdleInk = Ink(233);
    static readonly Color BusyGround = new(1, 1, 1, 214 / 255f), BusyInk = Ink(50);

    /// <summary>Of the field, while nothing is said.</summary>
    public float idleWidth = 576;

    public RectNode rootBar;
    public TextInput lumoUserSpeakInputField;
    public LumoTextInputControl textInputControl;
    public Button cancelButton, behaviorButton, keyboardButton, sendMessageButton;

    WorldMotionPopPanel? _sheet;
    Mode _mode;
    bool _isReady;

    /// <summary>Whether it is in use now.</summary>
    public event Action<bool>? UseChanged;

    public enum Mode { Idle, Typing, Motions }

    public bool InUse => _mode != Mode.Idle;

    public string Line
    {
        get => lumoUserSpeakInputField.Text;
        set => lumoUserSpeakInputField.Text = value;
    }

    /// <param name="sheet">None where there is only talk.</param>
    public void Init(WorldMotionPopPanel? sheet = null)
    {
        (_sheet, _isReady) = (sheet, true);
        if (sheet != null)
        {
            sheet.OnLoad();
            sheet.Left += ForceDeselectInput;
        }

        cancelButton.Clicked.Add(ForceDeselectInput);
        behaviorButton.Clicked.Add(() => Enter(Mode.Motions));
        keyboardButton.Clicked.Add(lumoUserSpeakInputField.Activate);
        textInputControl.onSelected += () => Enter(Mode.Typing);
        textInputControl.onDeselected += () =>
        {
            // The button that sends, and the one that opens the sheet, take the focus and go on by themselves.
            if (_mode == Mode.Typing && Ui.Selected == null) ForceDeselectInput();
        };
        Show(0);
    }

    /// <summary>Back to the world.</summary>
    public void ForceDeselectInput()
    {
        if (_mode != Mode.Idle) Enter(Mode.Idle);
    }

    /// <summary>A screen that only puts it there has talk alone.</summary>
    protected override void OnStarted()
    {
        if (!_isReady) Init();
    }

    protected override void OnDisabled() => ForceDeselectInput();

    static Color Ink(float level) => new(level / 255, level / 255, level / 255);

    void Enter(Mode mode)
    {
        if (mode == _mode) return;
        var wasInUse = InUse;
        _mode = mode;
        if (mode != Mode.Typing) textInputControl.DeselectInputField();
        if (mode == Mode.Motions) _sheet!.StartEnterAnimation();
        else _sheet.OrNull()?.StartExitAnimation();
        Show(ModeSeconds);
        CameraDirector.Instance.OrNull()?.CM_WorldCamHelper.OrNull()?.ScreenYTween(mode == Mode.Motions ? _sheet!.Height : 0);
        if (wasInUse != InUse) UseChanged?.Invoke(InUse);
    }

    void Show(float seconds)
    {
        var (typing, motions) = (_mode == Mode.Typing, _mode == Mode.Motions);

        // The sheet has its own way out, which must not be covered.
        cancelButton.Object.Active = typing;
        behaviorButton.Object.Active = _sheet && !motions;
        keyboardButton.Object.Active = motions;
        sendMessageButton.Object.Active = InUse;
        rootBar.MoveYTo(motions ? _sheet!.Height : 0, seconds);

        var (field, size) = (lumoUserSpeakInputField, lumoUserSpeakInputField.Get<LayoutItem>()!);
        Tween.To(() => size.Width, width => size.Width = size.MinWidth = width, InUse ? BusyWidth : idleWidth, seconds, this);
        field.Get<Graphic>()!.ColorTo(InUse ? BusyGround : IdleGround, seconds);
        field.TextLabel.ColorTo(InUse ? BusyInk : IdleInk, seconds);
        field.Placeholder.OrNull()?.FadeTo(InUse ? 0 : 1, seconds);
    }
}
