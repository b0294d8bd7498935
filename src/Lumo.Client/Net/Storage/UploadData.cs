namespace Lumo;

public enum UploadType { image, video, thumbnail, reportPhoto, feedback }

/// <summary>One file of an upload.</summary>
public class UploadData(string endPoint, string bucket, string subPath, string filePath, string? specialName = null)
{
    public string endPoint = endPoint, bucket = bucket, subPath = subPath, filePath = filePath;

    /// <summary>The object's name; when empty, that of the file.</summary>
    public string? specialName = specialName;

    /// <summary>The size that the caller expects; the uploader does not read it.</summary>
    public long checkSize;

    public string LocalPath => filePath.Replace('\\', '/');

    public string ObjectName => string.IsNullOrEmpty(specialName) ? Path.GetFileName(LocalPath) : specialName;
}
