namespace Lumo.App.Data;

public enum ActionType { SINGLE, MULTI, STATEFUL_MULTI }

public enum ActionLockStatus { LOCKED, CAN_UNLOCK, UNLOCKED }

/// <summary>An action as its lists describe it.</summary>
public class ActionMetaData
{
    public long id;
    public string? displayName;
    public int bodyType, renderingStyle;
    public string? thumbnail;
    public int rarity;

    /// <summary>The assets it uses, the motion first.</summary>
    public List<AssetMetaData>? amdList;

    public ActionType actionType;
    public int friendshipLevel, price, friendshipScoreIncrease;
    public ActionLockStatus actionLockStatus;
    public CurrencyType currencyType;
}

/// <summary>A saved combination of motions.</summary>
public class CropAnimationData
{
    public long combineId;
    public string? combineName;

    /// <summary>The JSON of a <see cref="CropClipData"/>.</summary>
    public string? cropClipData;
}

public class CropClipData
{
    /// <summary>The total length as the timeline shows it.</summary>
    public string? combineLength;

    public List<ClipData>? clipData;
}
