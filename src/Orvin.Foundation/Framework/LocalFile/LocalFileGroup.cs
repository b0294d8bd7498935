/*
 * Joins the access a group was given with what its location can do; destroying the group clears
 * the location and so ends both rights.
 */
using System.Diagnostics.CodeAnalysis;

namespace Orvin.Framework.LocalFile;

/// <summary>What both kinds of group share: where they are and what they may do.</summary>
public abstract class LocalFileGroup(string path, FileAccess access, IFileLocation location) : BaseObject
{
    public string Path { get; private set; } = path;

    public FileAccess Access { get; } = access;

    public IFileLocation? Location { get; private set; } = location;

    /// <summary>
    /// ReadWrite access on a read-only location can read but not write.
    /// </summary>
    [MemberNotNullWhen(true, nameof(Location))]
    public bool ReadEnable => Access.HasFlag(FileAccess.Read) && Location is { ReadEnable: true };

    [MemberNotNullWhen(true, nameof(Location))]
    public bool WriteEnable => Access.HasFlag(FileAccess.Write) && Location is { WriteEnable: true };

    protected override void OnDestroy()
    {
        Path = "";
        Location = null;
    }
}
