using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.Produce;
using Lumo.Character;
using Lumo.NativeServices;

namespace Lumo;

/// <summary>A tap on somebody in the world opens what can be done with them.</summary>
public class ClickGetPersonData : SingletonMono<ClickGetPersonData>
{
    const float ToastSeconds = 2;

    public bool isOn;
    public string panelName = ScreenName.WorldInteractMotionPopPanel;

    /// <summary>Metres: of the ray, and from the camera at which somebody is too far away.</summary>
    public float distance = 100, effectiveDistance = 20;

    /// <summary>Layers on which people stand.</summary>
    public uint mask;

    /// <summary>Seconds. Who rests longer does not tap.</summary>
    public float time_clock = 0.1f;

    float _held;
    bool _byStick, _opens;
    SelectPlayerArrow_UI? _arrow;

    /// <summary>Somebody is selected, or nobody any more.</summary>
    public event Action<bool>? SelectionChanged;

    static CharacterManager Avatars => CharacterManager.Instance;

    /// <summary>The selected person, and how the popup reports.</summary>
    public CharacterSimpleDataAndEvent characterSimpleDataAndEvent { get; } = new();

    /// <summary>Opens the popup for a user who has an avatar here; one that is open makes way.</summary>
    public void PanelAnimation(LumoCharaCon avatar)
    {
        if (UserDataManager.Instance.GetData(avatar.UserId) is not { } person) return;
        LumoAnalyticService.Instance.LogEvent(LumoAnalyticConsts.PANEL_OPEN_DUAL_ACTION_PANEL, "map_xy",
            static () => $"{WorldManager.Instance.MapName}, {Avatars.GetController().OrNull()?.GetSimplePosition()}");
        var selected = characterSimpleDataAndEvent;
        if (selected.userDataSingleInstanced == person) return;
        var isOpen = selected.userDataSingleInstanced != null;
        selected.userDataSingleInstanced = person;
        if (isOpen) selected.data.onExit = Open;
        else Open();
    }

    protected override void OnFrame()
    {
        if (!isOn || _opens || Ui.Selected || Input.TouchCount != 1)
        {
            // A button may lose the selection to what its press has opened, while the finger is still being lifted.
            _held = time_clock;
            return;
        }

        var touch = Input.GetTouch(0);
        switch (touch.Phase)
        {
            case TouchPhase.Began:
                (_held, _byStick) = (0, TouchManager.Instance.UseJoySticker);
                break;
            case TouchPhase.Stationary:
                _held += Clock.Delta;
                break;
            case TouchPhase.Moved:
                _held += time_clock;
                break;
            case TouchPhase.Ended when _held < time_clock && !_byStick:
                GetPersonData(touch.Position);
                break;
        }
    }

    void GetPersonData(Vector2 screen)
    {
        if (Camera.Main.OrNull() is not { } camera) return;
        var ray = camera.ToRay(screen);
        if (!Phys.Ray(ray.Origin, ray.Direction, distance, mask, out var hit)) return;
        if (hit.Collider.Object.Tag != "Character" || hit.Collider.Get<LumoCharaCon>().OrNull() is not { } avatar)
            return;
        if (Vector3.Distance(avatar.Node.Position, camera.Node.Position) > effectiveDistance)
        {
            UIDialogManager.Instance.Toast(
                Locale.GetText(LocaleKey.ClickGetPersonData_GetPersonData_Toast), ToastSeconds);
        }
        else if (!CharacterManager.Instance.IsLoading(avatar.UserId)) PanelAnimation(avatar);
    }

    void Open()
    {
        _opens = true;
        characterSimpleDataAndEvent.data = new() { onEnter = () => _opens = false, onExit = Deselect };
        if (UIPopupPanelManager.Instance.PushPanel(panelName, characterSimpleDataAndEvent)) ShowArrow();
        else Deselect();
    }

    void Deselect()
    {
        _opens = false;
        characterSimpleDataAndEvent.userDataSingleInstanced = null;
        ShowArrow();
    }

    void ShowArrow()
    {
        var person = characterSimpleDataAndEvent.userDataSingleInstanced?.id ?? 0;
        var avatar = person != 0 ? CharacterManager.Instance.GetController(person).OrNull() : null;
        CharacterBubbleManager.Instance.arrowID = avatar ? person : 0;
        SelectionChanged?.Invoke(person != 0);
        Destroy(_arrow.OrNull()?.Object);
        _arrow = null;
        if (!avatar) return;
        _arrow = Copy(Assets.Load<SceneObject>("Sticker/SelectPlayer_UI")!, SceneObject.FindTag("TrackRoot")!.Node)
            .Get<SelectPlayerArrow_UI>()!;
        _arrow.Init(avatar);
    }
}
