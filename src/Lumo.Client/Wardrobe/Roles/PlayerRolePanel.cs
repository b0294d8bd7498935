using Lumo.App.Data;
using Lumo.Character;
using Lumo.NativeServices;
using static Lumo.App.Panel.UIObjectAnimationHelper;

namespace Lumo.App.Panel;

/// <summary>
/// The entrance to all editors of the own avatar. Who leaves it, or changes to another avatar, is asked about changes
/// that are not saved.
/// </summary>
public class PlayerRolePanel : BasePanel
{
    const float BlendSeconds = 0.3f;

    public Button faceButton, bodyButton, clothesButton, exitButton, saveButton, RolecardButton, fullButton;
    public DifferentGenderToggle differentGenderToggle;
    public RectNode sideMenu;

    EditorFrame _frame;

    /// <summary>A question or a save is pending: the panel neither closes nor begins another one.</summary>
    bool _busy;

    /// <summary>The user has just decided about the changes, which stay such while their photos are missing.</summary>
    bool _decided;

    public override void OnLoad(object? data)
    {
        exitButton.Clicked.Add(Close);
        saveButton.Clicked.Add(() => Alone(SaveInTurn));
        RolecardButton.Clicked.Add(OpenCards);
        Opens(faceButton, ScreenName.FacePanel);
        Opens(bodyButton, ScreenName.BodyPanel);
        Opens(clothesButton, ScreenName.ClothesPanel);

        Ui.Rebuild(Rect);
        _frame = new EditorFrame(this, sideMenu).Add(exitButton).Add(saveButton).Add(differentGenderToggle)
            .Add(fullButton).Add(RolecardButton, Right);
        fullButton.Clicked.Add(() => _frame.ShowAvatarOnly());

        BackgroundChangeControl.Instance.ChangeDefaultLightRole();
        LumoAnalyticService.Instance.LogEvent(
            LumoAnalyticConsts.PINCH_PANEL_OPEN, "user_id", () => $"{DataManager.Instance.userInfo?.id}");
    }

    public override void OnBeforeEnter()
    {
        var editors = PinchDataManager.Instance;
        differentGenderToggle.Init(
            () => editors.isOpenNormalGenderToggle = true, () => editors.isOpenNormalGenderToggle = false,
            editors.isOpenNormalGenderToggle);
        CameraDirector.Instance.SetCameraStatus(CameraDirector.CameraStatus.Role, BlendSeconds);
    }

    public override void StartEnterAnimation() => _frame.Enter();

    public override void StartExitAnimation() => _frame.Leave();

    public override bool CanPopPanel()
    {
        if (_busy) return false;
        if (!UnsavedEdits.Any || _decided) return true;
        Leave().Forget();
        return false;
    }

    /// <summary>Saves run one after another, and never while a screen is moving.</summary>
    static Task<bool> SaveInTurn() => MessageQueue.Instance.Run(CharacterManager.Instance.SaveSelf);

    static Task<bool> MayLeave(string question) => UnsavedEdits.MayLeave(UnsavedEdits.Question(question));

    async Task Leave()
    {
        if (!await Alone(() => MayLeave(LocaleKey.PlayerRolePanel_CanPopPanel_ShowDialog3Buttons))) return;
        _decided = true;
        Close();
        _decided = false;
    }

    async Task OpenCards()
    {
        if (await Alone(() => MayLeave(LocaleKey.PlayerRolePanel_CanEnterRoleCardPanel_ShowDialog3Buttons)))
            Panels.PushPanel(ScreenName.RolecardPanel);
    }

    async Task<bool> Alone(Func<Task<bool>> work)
    {
        if (_busy) return false;
        _busy = true;
        try
        {
            return await work();
        }
        finally
        {
            _busy = false;
        }
    }
}
