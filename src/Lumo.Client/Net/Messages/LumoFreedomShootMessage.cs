/*
 * Hands out the texts of shooting together, looked up in Locale by key at each read, with nothing
 * cached. Those with placeholders come back unfilled, so the caller must format them with its
 * arguments in the documented order. A translation may move {0} and {1} around, but a higher index
 * would need another argument from the callers.
 */
namespace Lumo;

/// <summary>Texts about shooting with friends.</summary>
public static class LumoFreedomShootMessage
{
    public static string TheInvitationHasExpired =>
        Locale.GetText(LocaleKey.LumoFreedomShootMessage_TheInvitationHasExpired);

    public static string InviteFriends => Locale.GetText(LocaleKey.LumoFreedomShootMessage_InviteFriends);

    /// <summary>{0} = people, {1} = places.</summary>
    public static string ByMySide => Locale.GetText(LocaleKey.LumoFreedomShootMessage_ByMySide);

    public static string PublishingWorks => Locale.GetText(LocaleKey.LumoFreedomShootMessage_PublishingWorks);

    public static string NotReadyYet => Locale.GetText(LocaleKey.LumoFreedomShootMessage_NotReadyYet);

    public static string ResourceLoadingFailed =>
        Locale.GetText(LocaleKey.LumoFreedomShootMessage_ResourceLoadingFailed);

    public static string PoorNetwork => Locale.GetText(LocaleKey.LumoFreedomShootMessage_PoorNetwork);

    /// <summary>{0} = who has led before.</summary>
    public static string SwitchTheOwnerInformation =>
        Locale.GetText(LocaleKey.LumoFreedomShootMessage_SwitchTheOwnerInformation);

    /// <summary>{0} = who has left. The next one follows it, and {1} = who leads now.</summary>
    public static string HasLeft => Locale.GetText(LocaleKey.LumoFreedomShootMessage_HasLeft);

    /// <summary>
    /// Second half of the message that HasLeft begins. Its placeholder is {1}, so it needs both
    /// names even when formatted by itself: string.Format with a single argument throws a
    /// FormatException.
    /// </summary>
    public static string BecameANewHomeowner => Locale.GetText(LocaleKey.LumoFreedomShootMessage_BecameANewHomeowner);

    /// <summary>{0} = who has left.</summary>
    public static string HasLeftRoom => Locale.GetText(LocaleKey.LumoFreedomShootMessage_HasLeftRoom);

    public static string LeaveForFreeShooting => Locale.GetText(LocaleKey.LumoFreedomShootMessage_LeaveForFreeShooting);

    public static string DoYouWantToSaveTheChanges =>
        Locale.GetText(LocaleKey.LumoFreedomShootMessage_DoYouWantToSaveTheChanges);
}
