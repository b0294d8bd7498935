using System.IO.Hashing;

namespace Lumo.App.Data;

/// <summary>
/// A photo or video kept on the device. The field names are its form in the index; names are bare file names.
/// </summary>
public class DraftData
{
    public string? assetName;

    /// <summary>Empty for a photo.</summary>
    public string? thumbinalName;

    public string? iconName;
    public long assetSize = -1;
    public long iconSize;
    public long thumbinalSize;

    /// <summary>The caption.</summary>
    public string? content;

    /// <summary>Who will see the post: 0, 1 or 2.</summary>
    public int visible = -1;

    /// <summary>The texts of the stickers, each after a "‡".</summary>
    public string? stickerText;

    public bool useMicrophone;

    /// <summary>The name of a shoot type; empty when the draft was kept automatically after recording.</summary>
    public string? shootType;

    /// <summary>Of the photo or video itself; none for drafts of earlier versions.</summary>
    public string? checksum;

    public bool IsVideo => !string.IsNullOrEmpty(thumbinalName);

    public string AssetPath => Path.Combine(DraftDataManager.ContentFolder, assetName ?? "");

    public string ThumbnailPath => Path.Combine(DraftDataManager.ContentFolder, thumbinalName ?? "");

    public string IconPath => Path.Combine(DraftDataManager.IconFolder, iconName ?? "");

    /// <summary>The files that belong to it.</summary>
    public string[] Paths => IsVideo ? [AssetPath, ThumbnailPath, IconPath] : [AssetPath, IconPath];

    /// <summary>Whether the disk gives back what was saved. Reads the whole file.</summary>
    public bool IsIntact => checksum == null || !File.Exists(AssetPath) || ChecksumOf(AssetPath) == checksum;

    public static string ChecksumOf(string path)
    {
        using var file = File.Open(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
        var hash = new XxHash128();
        hash.Append(file);
        return Convert.ToHexStringLower(hash.GetCurrentHash());
    }
}
