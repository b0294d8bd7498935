/*
 * Handles one friendship reward, which both reward commands pass in. If it raises the level past
 * the first, the user record is updated, a banner shown, the name bubble refreshed and the event
 * logged.
 */
using Com.Orvin.Protobuf.World;
using Lumo.App.Data;
using Lumo.App.Produce;
using Lumo.Character;
using Lumo.NativeServices;

namespace Lumo.App;

/// <summary>Tells the user that a friendship has reached its next level.</summary>
public class FriendshipChangeProxy : BaseProxy
{
    const float BannerSeconds = 10;

    public static void ParseData(FriendshipReward reward)
    {
        // The first level comes with the friendship, of which another banner tells.
        var level = reward.NewLevel;
        // Going from level 1 to 2 passes. A reward without a level-up stops here, before the user
        // record is touched.
        if (!reward.LevelUp || level == 1) return;

        // Stores the new level before the bubble is refreshed, and returns the record whose name
        // the bubble shows.
        var friend = UserDataManager.Instance.UpdateData(
            new() { id = (long)reward.DestUserId, name = reward.DestName, friendshipLevel = level });
        UINotificationManager.Instance.CreateNotification(new()
        {
            notiType = UINotificationType.Single,
            isAvatar = true,
            picture = reward.DestAvatar,
            title = reward.DestName,
            content = Locale.GetText(LocaleKey.FriendshipChangeProxy_ParseData_notiData_content,
                Currency.GetFriendshipLevelSprite(level), Currency.GetFriendshipLevelName(level)),
            countdown = BannerSeconds,
            agreeCallback = UINotificationData.Leave,
        });
        // The name in the record comes first; the one from the reward serves only when there is
        // none.
        CharacterBubbleManager.Instance.ShowName((long)reward.DestUserId, friend?.name ?? reward.DestName);
        LumoAnalyticService.Instance.LogEvent(LumoAnalyticConsts.WORLD_FRIEND_LEVELUP,
            "map_xy", () => $"{WorldManager.Instance.MapName}, "
                + CharacterManager.Instance.GetController().OrNull()?.GetSimplePosition(),
            "level", () => $"{level}");
    }
}
