/*
 * Resolves shared texts through Locale at each read, so a caller that stores a string keeps the
 * wording of that moment.
 */
namespace Lumo;

/// <summary>Texts shared by world and store features.</summary>
public static class LumoLocalMessage
{
    public static string IsDoingMotion => Locale.GetText(LocaleKey.LumoLocalMessage_IsDoingMotion);
    public static string NoResponse => Locale.GetText(LocaleKey.LumoLocalMessage_NoResponse);
    public static string Cancel => Locale.GetText(LocaleKey.LumoLocalMessage_Cancel);
    public static string DoNotSave => Locale.GetText(LocaleKey.LumoLocalMessage_DoNotSave);
    public static string Save => Locale.GetText(LocaleKey.LumoLocalMessage_Save);
    public static string InActiveStatus => Locale.GetText(LocaleKey.LumoLocalMessage_InActiveStatus);
    public static string ActiveStatus => Locale.GetText(LocaleKey.LumoLocalMessage_ActiveStatus);
    public static string NotActiveMoonCard => Locale.GetText(LocaleKey.LumoLocalMessage_NotActiveMoonCard);
    /// <summary>
    /// The key carries only the class name, without the property's, so a search for the property
    /// name does not lead to it.
    /// </summary>
    public static string MoonCardOverLimit => Locale.GetText(LocaleKey.LumoLocalMessage);
    /// <summary>
    /// Also breaks the class_property pattern of the keys above; the trailing 1 is all that
    /// separates it from the key of MoonCardOverLimit.
    /// </summary>
    public static string PurchCountNotEnough => Locale.GetText(LocaleKey.LumoLocalMessage1);
}
