namespace Lumo.App.Share;

/// <summary>The entries of the share sheet, and the bit that stands for each.</summary>
public static class AboutSharePop
{
    /// <summary>The platforms' bits begin above so many for actions.</summary>
    public const int bitNum = 10;

    public enum SharePopType { copy = 1, save, permission, delete, notInterest, report }

    public enum SharePlatform { weChat = 1, moments, qq, qzone, weibo }

    internal static int Platforms { get; } = Enum.GetValues<SharePlatform>().Sum(Flag);

    /// <param name="shareType">One of the two enumerations.</param>
    public static int getNumByShareType(object shareType) => shareType switch
    {
        SharePopType type => Flag(type),
        SharePlatform platform => Flag(platform),
        _ => throw new ArgumentException("Have no such type for you", nameof(shareType))
    };

    internal static int Flag(SharePopType type) => 1 << ((int)type - 1);

    internal static int Flag(SharePlatform platform) => 1 << (bitNum + (int)platform);
}
