using Lumo.Character;
using static Lumo.CameraDirector;

namespace Lumo.App.Panel;

/// <summary>A screen that changes the own avatar, which stands between its tools and its menu.</summary>
public abstract class EditorPanel : BasePanel
{
    const float BlendSeconds = 0.3f;

    /// <summary>Some editors have no save button.</summary>
    public Button exitButton, fullButton, SaveButton;

    public DifferentGenderToggle differentGenderToggle;
    public RectNode sidePanel;

    protected static PinchDataManager Pinch => PinchDataManager.Instance;

    /// <summary>The own avatar; none while nobody is signed in or nothing is loaded.</summary>
    protected static CharacterAssetController? Avatar => CharacterManager.Instance.SelfAssetController;

    protected EditorFrame Frame { get; private set; } = null!;

    /// <summary>The menu that the frame slides first.</summary>
    protected virtual RectNode Menu => sidePanel;

    /// <summary>What stays when the rest makes way for the avatar.</summary>
    protected virtual Component? StaysWithAvatar => null;

    /// <summary>Shows best what is edited; none leaves the camera where it is.</summary>
    protected virtual CameraStatus? View => null;

    /// <summary>Call it first: the way out must work even if the editor fails to load.</summary>
    public override void OnLoad(object? data)
    {
        exitButton.Clicked.Add(Close);
        Ui.Rebuild(Rect);
        Frame = new EditorFrame(this, Menu).Add(exitButton).Add(fullButton).Add(differentGenderToggle).Add(SaveButton);
        fullButton.Clicked.Add(() => Frame.ShowAvatarOnly(StaysWithAvatar));
        if (SaveButton) SaveButton.Clicked.Add(CharacterManager.Instance.SaveSelf);
    }

    public override void OnBeforeEnter()
    {
        differentGenderToggle.Init(
            () => ShowOtherGender(true), () => ShowOtherGender(false), Pinch.isOpenNormalGenderToggle);
        if (View is { } view && view != CameraDirector.Instance._status)
            CameraDirector.Instance.SetCameraStatus(view, BlendSeconds);
        BindCells();
    }

    public override void StartEnterAnimation() => Frame.Enter();

    public override void StartExitAnimation() => Frame.Leave();

    /// <summary>
    /// Ties the cells to what the avatar wears now. Runs before every entry: a chooser, a preset or an undo brings new
    /// parts.
    /// </summary>
    protected virtual void BindCells()
    {
    }

    /// <summary>What is made for the other body type is shown from now on, or no more: lists load anew.</summary>
    protected virtual void OnOtherGenderSwitched()
    {
    }

    void ShowOtherGender(bool shown)
    {
        Pinch.isOpenNormalGenderToggle = shown;
        OnOtherGenderSwitched();
    }
}
