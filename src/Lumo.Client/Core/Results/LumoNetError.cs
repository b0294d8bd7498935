/*
 * Looks up each sentence anew whenever its property is read, so a change of language shows at the
 * next reading. A text already copied into a result's error, as ResultReading.Read and
 * InitNetResult do, keeps the language it was read in. The properties hold no state and do not
 * choose by code: the caller pairs a code from LumoNetCode with its sentence.
 */
namespace Lumo;

/// <summary>
/// What the user reads for the client's own result codes and for payment outcomes, in the present language.
/// </summary>
public static class LumoNetError
{
    /// <summary>
    /// Empty, so it shows the user nothing. InitNetResult pairs the code LumoNetCode.Default with
    /// ConnectionUnstable instead.
    /// </summary>
    public static string Default => "";
    public static string ConnectionUnstable => Locale.GetText(LocaleKey.LumoNetError_ConnectionUnstable);
    public static string SerializeFailed => Locale.GetText(LocaleKey.LumoNetError_SerializeFailed);
    public static string ParameterError => Locale.GetText(LocaleKey.LumoNetError_ParameterError);
    public static string UpLoadFailed => Locale.GetText(LocaleKey.LumoNetError_UpLoadFailed);
    public static string ExistSeq => Locale.GetText(LocaleKey.LumoNetError_ExistSeq);
    public static string TimeOut => Locale.GetText(LocaleKey.LumoNetError_TimeOut);
    public static string Other => Locale.GetText(LocaleKey.LumoNetError_Other);
    public static string SameMapError => Locale.GetText(LocaleKey.LumoNetError_SameMapError);
    public static string CurrencyNotEnough => Locale.GetText(LocaleKey.LumoNetError_CurrencyNotEnough);
    public static string PayConnectFail => Locale.GetText(LocaleKey.LumoNetError_PayConnectFail);
    public static string PaySuccess => Locale.GetText(LocaleKey.LumoNetError_PaySuccess);
    public static string PayFail => Locale.GetText(LocaleKey.LumoNetError_PayFail);
    public static string NoAPP => Locale.GetText(LocaleKey.LumoNetError_NoAPP);
    public static string InitPayFail => Locale.GetText(LocaleKey.LumoNetError_InitPayFail);
    public static string PayCancel => Locale.GetText(LocaleKey.LumoNetError_PayCancel);
    public static string IsPurchaseing => Locale.GetText(LocaleKey.LumoNetError_IsPurchaseing);
    public static string PayUnknowError => Locale.GetText(LocaleKey.LumoNetError_PayUnknowError);
}
