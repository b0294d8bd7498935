namespace Lumo;

/// <summary>Texts about what others did in the world.</summary>
public static class LumoNetMessage
{
    public static string LunchCountMsg => Locale.GetText(LocaleKey.LumoNetMessage_LunchCountMsg);
    public static string SenderCancelMsg => Locale.GetText(LocaleKey.LumoNetMessage_SenderCancelMsg);
    public static string SenderCancelAddFriendMsg => Locale.GetText(LocaleKey.LumoNetMessage_SenderCancelAddFriendMsg);
}
