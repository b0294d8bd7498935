using Lumo.App;
using Lumo.App.Produce;
using Lumo.Character;

namespace Lumo;

/// <summary>A tap on somebody's avatar shows who that is.</summary>
sealed class AvatarTap : Component
{
    const string Card = ScreenName.PlayerMessagePopupPanel;
    const float TapSeconds = 0.15f;
    const uint Avatars = 1 << 8;

    LumoPlayer? _pressed;
    double _pressedAt;

    protected override void OnFrame()
    {
        if (Ui.Selected || Input.TouchCount != 1) return;
        var touch = Input.GetTouch(0);
        if (touch.Phase == TouchPhase.Began) (_pressed, _pressedAt) = (At(touch.Position), Clock.Real);

        // When a frame takes long, so does every tap.
        if (touch.Phase != TouchPhase.Ended || Clock.Real - _pressedAt - Clock.Delta > TapSeconds) return;

        var player = At(touch.Position) is { } released && released == _pressed ? released : null;
        var popups = UIPopupPanelManager.Instance;
        if (popups.FindPanelWithPanelType(Card) is PlayerMessagePopupPanel card) card.RefreshData(player);
        else if (player != null) popups.PushPanel(Card, player);
    }

    static LumoPlayer? At(Vector2 screen)
    {
        if (Camera.Main.OrNull() is not { } camera) return null;
        var ray = camera.ToRay(screen);
        return Phys.Ray(ray.Origin, ray.Direction, float.MaxValue, Avatars, out var hit)
            && hit.Collider.Get<LumoCharaCon>().OrNull() is { } avatar
            ? RoomManager.Instance.RoomPlayerLoader.GetPlayer(avatar.UserId) : null;
    }
}
