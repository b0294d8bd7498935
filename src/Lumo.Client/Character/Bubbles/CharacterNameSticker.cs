using Lumo.App.Data;

namespace Lumo.Character;

/// <summary>The name over a head, with the badge of the friendship.</summary>
public class CharacterNameSticker : OverheadMark
{
    const float FadeSeconds = 0.2f;

    /// <summary>Virtual pixels of the mark beside the name of who is ready.</summary>
    const float ReadyWidth = 54;

    public Label text;
    public RichLabel friendShipLevel;
    public RawImage speakIcon;
    public SceneObject playerArrow;

    float _alpha;

    /// <summary>There is room for it.</summary>
    internal bool Shows { get; set; } = true;

    /// <summary>Something in the place hides the head.</summary>
    internal bool IsBehindWall { get; set; }

    /// <summary>The user has to see it, whatever is in its way; so those of the few who shoot together.</summary>
    internal bool MustShow => UserId == Marks.arrowID || Marks.IsReady(UserId) || IsWords;

    internal override RectF Area
    {
        get
        {
            var (area, mark) = (base.Area, MarkWidth);
            return new RectF(area.X - mark, area.Y, area.Width + mark, area.Height);
        }
    }

    /// <summary>In a world a name keeps to its head.</summary>
    protected override bool IsWords => IsInGroup;

    protected override float Margin => base.Margin + MarkWidth;

    protected override int Height => Marks.GetBaseHeight(UserId) + Marks.GetArrowHeight(UserId);

    float MarkWidth => Marks.IsReady(UserId) ? ReadyWidth : 0;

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

    protected override float AlphaAt(float distance)
    {
        var change = Clock.Delta / FadeSeconds;
        return _alpha = Maths.Clamp01(_alpha + (Shows ? change : -change));
    }

    protected override void OnFrame() => speakIcon.Object.Active = Marks.IsSpeaking(UserId);
}
