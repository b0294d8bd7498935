/*
 * Looks the add-friend texts up in Locale by key at each read, except AddFriendFail, a constant;
 * no result is kept here.
 */
namespace Lumo;

/// <summary>Texts of the add-friend action.</summary>
public static class LumoAddFriendMessage
{
    public static string AddFriendName => Locale.GetText(LocaleKey.LumoAddFriendMessage_AddFriendName);
    public static string AddFriendCancel => Locale.GetText(LocaleKey.LumoAddFriendMessage_AddFriendCancel);
    public static string AddFriendFail => "";
    public static string AddFriendRequestFail => Locale.GetText(LocaleKey.LumoAddFriendMessage_AddFriendRequestFail);
}
