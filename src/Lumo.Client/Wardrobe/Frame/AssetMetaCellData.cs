using Lumo.App.Data;

namespace Lumo.App.Panel;

/// <summary>One row of a list of parts, patterns or presets.</summary>
public class AssetMetaCellData
{
    public AssetMetaData data;
    public bool isHaveDisplayName;

    /// <summary>The row "none", whose record has empty names.</summary>
    public bool isHaveEmpty;
}
