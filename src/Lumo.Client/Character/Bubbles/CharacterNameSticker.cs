using Lumo.App.Data;

namespace Lumo.Character;

/// <summary>The name over a head, with the badge of the friendship.</summary>
public class CharacterNameSticker : OverheadMark
{
    public Label text;
    public RichLabel friendShipLevel;
    public RawImage speakIcon;
    public SceneObject playerArrow;

    protected override int Height => Marks.GetBaseHeight(UserId) + Marks.GetArrowHeight(UserId);

    public void SetName(LumoCharaCon character, string value)
    {
        Follow(character);
        (text.Tags, text.Text) = (false, value);
        ShowFriendship();
    }

    public void ShowFriendship()
    {
        friendShipLevel.Text = UserDataManager.Instance.GetData(UserId) is { } user
            ? Currency.GetFriendshipLevelSprite(user.friendshipLevel) : "";
        Ui.Rebuild(Rect);
    }

    public void ToggleSelectPlayer(bool state) => playerArrow.Active = state;

    protected override void OnFrame() => speakIcon.Object.Active = Marks.IsSpeaking(UserId);
}
