/*
 * Turns a presence number into a colour and a localized word by casting it to the status enum; a
 * number outside the named cases gives white and no word.
 */
using Status = Lumo.OnlineStatus.Status;

namespace Lumo.App.Team;

/// <summary>How a person's presence is shown.</summary>
static class Presence
{
    /// <summary>
    /// Channels run from 0 to 1. Yellow alone tells that somebody is busy, as StatusText has no
    /// word for it.
    /// </summary>
    public static Color StatusColor(int status) => (Status)status switch
    {
        Status.OnLine => new(0, 1, 0),
        Status.Busy => new(1, 0.9215686f, 0.0156863f),
        Status.OffLine => new(0.5f, 0.5f, 0.5f),
        _ => new(1, 1, 1)
    };

    /// <summary>Empty for who is busy.</summary>
    public static string StatusText(int status) => (Status)status switch
    {
        Status.OnLine => Locale.GetText(LocaleKey.OnlineStatus_StatusText_text),
        Status.OffLine => Locale.GetText(LocaleKey.OnlineStatus_StatusText_text1),
        _ => ""
    };
}
