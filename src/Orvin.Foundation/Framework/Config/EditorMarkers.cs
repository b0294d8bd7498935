/*
 * Attributes that mostly just hold the arguments they were given. The exception is the field name
 * map, which checks a flat list of names and turns it into a dictionary when the attribute is
 * constructed.
 */
namespace Orvin.Framework.Config;

// Markers for tools that edit configuration files; the running application does not read them.

public enum IOType { Export, Import, ExportAndImport }

public enum IOFileType { Excel }

/// <summary>
/// Each argument is required and, as with any attribute, must be a compile-time constant.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class FileIOAttribute(
    IOType ioType, IOFileType fileType, string fileName, string sheetName, string compareToFileName, string parentPath,
    bool replaceOrigin, bool safeTy) : Attribute
{
    public IOType IOType { get; } = ioType;
    public IOFileType FileType { get; } = fileType;
    public string FileName { get; } = fileName;
    public string SheetName { get; } = sheetName;
    public string CompareToFileName { get; } = compareToFileName;
    public string ParentPath { get; } = parentPath;
    public bool ReplaceOrigin { get; } = replaceOrigin;
    public bool SafeTy { get; } = safeTy;
}

[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class FieldNameMapAttribute : Attribute
{
    /// <param name="pairs">Name, mapped name, name, mapped name and so on.</param>
    public FieldNameMapAttribute(params string[] pairs)
    {
        // No name or a single one leaves FieldNameMap null, so a reader has to allow for that.
        if (pairs.Length < 2) return;
        // From three names on, an odd count means that the last one has no partner.
        FrameworkException.ThrowIf(pairs.Length % 2 != 0, "Field name map is invalid.");
        // The names a, b, c, d become a to b and c to d; a repeated first name makes ToDictionary
        // throw.
        FieldNameMap = pairs.Chunk(2).ToDictionary(pair => pair[0], pair => pair[1]);
    }

    public IReadOnlyDictionary<string, string>? FieldNameMap { get; }
}

/// <summary>
/// Sits on the type and refers to the field by text, so the compiler does not notice when the field
/// is renamed.
/// </summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct)]
public sealed class KeyFieldAttribute(string fieldName) : Attribute
{
    public string FieldName { get; } = fieldName;
}

[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class FlattenPathAttribute : Attribute;

[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class ConvertDataAttribute(Type dataType, string convertToFunc, string convertFromFunc) : Attribute
{
    public Type DataType { get; } = dataType;
    public string ConvertToFunc { get; } = convertToFunc;
    public string ConvertFromFunc { get; } = convertFromFunc;
}

[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class OptionalValueAttribute : Attribute;

/// <summary>
/// Used without arguments, it answers false for all three flags.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class RefreshEditorAttribute(bool forceBuild = false, bool reload = false, bool setDirty = false)
    : Attribute
{
    public bool ForceBuild { get; } = forceBuild;
    public bool Reload { get; } = reload;
    public bool SetDirty { get; } = setDirty;
}
