/*
 * Each method calls its namesake in FileLocationExtension for one member after another, and that
 * one comes back here for a composite inside a composite. A member without the ability answers
 * null or false and is passed over. An exception is no such answer: it ends the walk and reaches
 * the caller.
 */
namespace Orvin.Framework.LocalFile;

/// <summary>Every operation goes through the members in order, one at a time, and stops at the first success.</summary>
public static class CompositeLocationExtension
{
    /// <summary>
    /// Select is lazy, so the members after the first hit are not read.
    /// </summary>
    public static T? ReadFile<T>(this CompositeLocation composite, string parentPath, string fileName)
        where T : class =>
        composite.Locations.Select(location => location.ReadFile<T>(parentPath, fileName))
            .FirstOrDefault(content => content is not null);

    public static async Task<T?> ReadFileAsync<T>(this CompositeLocation composite, string parentPath, string fileName)
        where T : class
    {
        foreach (var location in composite.Locations)
        {
            if (await location.ReadFileAsync<T>(parentPath, fileName) is { } content) return content;
        }
        return null;
    }

    /// <summary>
    /// The content lands in one member only, the first that accepts it.
    /// </summary>
    public static bool WriteFile<T>(this CompositeLocation composite, string parentPath, string fileName, T content)
        where T : class =>
        composite.Locations.Any(location => location.WriteFile(parentPath, fileName, content));

    public static async Task<bool> WriteFileAsync<T>(
        this CompositeLocation composite, string parentPath, string fileName, T content)
        where T : class
    {
        foreach (var location in composite.Locations)
        {
            if (await location.WriteFileAsync(parentPath, fileName, content)) return true;
        }
        return false;
    }

    /// <summary>Never <see cref="CheckRet.No"/>: some members cannot tell.</summary>
    public static CheckRet CheckFileExist(this CompositeLocation composite, string parentPath, string fileName) =>
        composite.Locations.Any(location => location.CheckFileExist(parentPath, fileName) == CheckRet.Yes)
            ? CheckRet.Yes
            : CheckRet.None;

    /// <summary>
    /// A member that lacks the file answers false, so the move happens where the file is found
    /// first.
    /// </summary>
    public static bool MoveFile(
        this CompositeLocation composite, string parentPath, string oldName, string newName, bool replaceOrigin) =>
        composite.Locations.Any(location => location.MoveFile(parentPath, oldName, newName, replaceOrigin));

    /// <summary>
    /// Removes one copy. A file of the same name in a later member stays, and the next read finds
    /// that one.
    /// </summary>
    public static bool DeleteFile(this CompositeLocation composite, string parentPath, string name) =>
        composite.Locations.Any(location => location.DeleteFile(parentPath, name));
}
