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
    const int Stay = 0, Discard = 1, Save = 2;

    public Button faceButton, bodyButton, clothesButton, exitButton, saveButton, RolecardButton, fullButton;
    public DifferentGenderToggle differentGenderToggle;
    public RectNode sideMenu;

    EditorFrame _frame;

    /// <summary>A question or a save is pending: the panel neither closes nor begins another one.</summary>
    bool _busy;

    /// <summary>The user has just decided about the changes, which stay such while their photos are missing.</summary>
    bool _decided;

    // Asked for each time, since the avatar may be another one.
    static CharacterAssetController? Avatar => CharacterManager.Instance.SelfAssetController;

    static bool HasChanges => Avatar.OrNull()?.configChanged == true;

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
        if (!HasChanges || _decided) return true;
        Leave().Forget();
        return false;
    }

    /// <summary>Saves run one after another, and never while a screen is moving.</summary>
    static Task<bool> SaveInTurn() => MessageQueue.Instance.Run(CharacterManager.Instance.SaveSelf);

    static Task<int> Ask(string key)
    {
        var answer = new TaskCompletionSource<int>();
        var texts = Enumerable.Range(0, 5).Select(i => Locale.GetText(Locale.KeyAt(key, i))).ToArray();
        if (!Dialogs.ShowDialog3Buttons(texts[0], texts[1], texts[2], texts[3], texts[4], answer.SetResult))
            answer.SetResult(Stay);
        return answer.Task;
    }

    static async Task<bool> Undo()
    {
        if (Avatar.OrNull() is not { } avatar) return true;
        await avatar.Undo();
        avatar.configChanged = false;
        return true;
    }

    async Task Leave()
    {
        var question = LocaleKey.PlayerRolePanel_CanPopPanel_ShowDialog3Buttons;

        if (!await Alone(() => MayGo(question, SaveInTurn))) return;
        _decided = true;
        Close();
        _decided = false;
    }

    async Task OpenCards()
    {
        var question = LocaleKey.PlayerRolePanel_CanEnterRoleCardPanel_ShowDialog3Buttons;
        if (_busy) return;
        if (!HasChanges || await Alone(() => MayGo(question, CharacterManager.Instance.SaveSelf)))
            Panels.PushPanel(ScreenName.RolecardPanel);
    }

    async Task<bool> MayGo(string question, Func<Task<bool>> save) => await Ask(question) switch
    {
        Discard => await Undo(),
        Save => await save(),
        _ => false,
    };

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
