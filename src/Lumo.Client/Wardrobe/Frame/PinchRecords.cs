using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.App.Panel;

// The texts that describe an editor page. Several ids or parts are separated by "#", and flags are 0 or 1.

/// <summary>One entry of a panel list, such as "PinchJson/Panel/faceCustomize".</summary>
public class PinchPanelData
{
    public int id;

    /// <summary>A word; see <see cref="PinchDataManager.GetPinchCellType"/>.</summary>
    public string type = "";

    /// <summary>The entry of the table of that type.</summary>
    public int typeId;

    public PinchCellType CellType => PinchDataManager.GetPinchCellType(type);
}

/// <summary>An entry of a table.</summary>
public abstract class PinchCellData
{
    public int id;
}

public class TitleTextData : PinchCellData
{
    /// <summary>The key of the headline.</summary>
    public string name = "";
}

public abstract class PinchButtonData : PinchCellData
{
    /// <summary>The key of the cell's name.</summary>
    public string displayText = "";
}

public class NormalSliderButtonData : PinchButtonData
{
    /// <summary>Of the body's or the head's sliders.</summary>
    public int index;

    /// <summary>"body", or else the head.</summary>
    public string bodyType = "";
}

public abstract class PropertyButtonData : PinchButtonData
{
    public string pid = "", assetTypeKey = "";

    public string[] pids => pid.Split('#');

    /// <summary>One for each property.</summary>
    public AssetTypeKey[] assetTypeKeys => PinchDataManager.GetAssetTypeKey(assetTypeKey.Split('#'));
}

public class ColorButtonData : PropertyButtonData
{
    public int isShowAlpha;
}

public class PatternButtonData : PropertyButtonData
{
    public int isHaveEmpty;
}

public class ToggleButtonData : PinchButtonData
{
    /// <summary>Properties of one part.</summary>
    public string pids = "", assetTypeKeys = "";

    /// <summary>What counts as on.</summary>
    public string onValue = "1";
}

public class AssetButtonData : PropertyButtonData
{
    /// <summary>The server's list to choose from.</summary>
    public string assetList = "";

    public int isHaveNone, isHaveDisplayName;
}
