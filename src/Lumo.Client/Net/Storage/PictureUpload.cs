using static Lumo.AliyunOSSUpload;

namespace Lumo;

/// <summary>Stores pictures where everybody can see them.</summary>
public static class PictureUpload
{
    /// <param name="kind">One of the store's folders, such as <see cref="aliyun_SuitPath"/>.</param>
    /// <param name="files">Full paths.</param>
    /// <returns>The public addresses in the same order; none unless all of them are stored.</returns>
    public static Task<string[]?> Store(string kind, params string[] files) =>
        Store([.. files.Select(file => Picture(kind, file))]);

    /// <inheritdoc cref="Store(string, string[])"/>
    public static async Task<string[]?> Store(params UploadData[] pictures)
    {
        var stored = await new AliyunOSSUpload().Upload([.. pictures]);
        return stored is { Ok: true, data: { } addresses } && addresses.Count == pictures.Length
            ? [.. addresses.Select(address => ChangeCDNPath(address, UploadType.image))]
            : null;
    }

    /// <summary>For a batch of several kinds, or for names other than those of the files.</summary>
    public static UploadData Picture(string kind, string file, string? name = null) =>
        new(aliyun_EndPoint, aliyun_PhotoBucket, kind, file, name);
}
