namespace Lumo;

public enum UINotificationType { Single = 0, Button = 1, TwoButton = 2, Download = 3 }

/// <summary>
/// What one banner says and does. The caller fills it; the manager owns it until the banner has left.
/// </summary>
public class UINotificationData
{
    /// <summary>For news that a tap only takes away, since it lies over the way back.</summary>
    public static readonly Action Leave = static () => { };

    /// <summary>The picture is round.</summary>
    public bool isAvatar;

    /// <summary>An address.</summary>
    public string picture = "";

    public string title = "", content = "", agreeText = "", disagreeText = "";

    /// <summary>Accepts; on a simple banner it is the tap.</summary>
    public Action? agreeCallback;

    public Action? disagreeCallback;

    /// <summary>After a time-out, a swipe or a removal. On a two-button banner also after either button.</summary>
    public Action? ignoreCallback;

    /// <summary>Seconds left. A simple banner with a negative value stays.</summary>
    public float countdown;

    public bool paused, isNew;
    public UINotificationType notiType;

    /// <summary>For a download banner its <see cref="IMapInvitation"/>.</summary>
    public object? data;
}
