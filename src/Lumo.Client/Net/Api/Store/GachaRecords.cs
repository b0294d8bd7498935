namespace Lumo.App.Data;

public class GachaPoolData
{
    public long id;
    public string? cover, picture, video;
    public GachaStrategyData? gachaStrategy;

    /// <summary>Unix milliseconds on the server's clock.</summary>
    public long deadline;

    public List<GachaTypeData>? gachaTypeList;
}

public class GachaStrategyData
{
    public string? description;
    public int presetTimes;
}

/// <summary>A single or a multiple draw, with its price.</summary>
public class GachaTypeData
{
    public int id, currencyType, currencyValue;
}

public class GachaRewardDetailData
{
    public string? gachaRuleUrl;
    public List<GachaRewardDetailItemData>? gachaRewardDetailList;
}

public class GachaRewardDetailItemData
{
    /// <summary>"0": a role suit, shown from <see cref="bodySuitVo"/>; else title and picture are shown.</summary>
    public string? detailType;

    public BodySuitData? bodySuitVo;
    public string? title, picture;
    public List<ItemVo>? itemList;
}

/// <summary>A drawn prize.</summary>
public class GachaDoData
{
    public GachaItemData? gachaItem;
    public BodySuitData? bodySuit;
    public AssetMetaData? assetMetaData;
}

public class GachaItemData
{
    public string? picture;
    public ItemVo? itemVo;
    public string? conclusionPicture;

    /// <summary>What is paid in place of an item that the user owns already.</summary>
    public int currencyType, currencyValue;
}

public class ItemVo
{
    public int id;
    public string? displayName;
    public int categoryId;
    public string? thirdCategory;
    public int bodyType, renderingStyle;
    public string? thumbnail;
    public int rarity;
    public string? description;
    public bool isOwn;
}

/// <summary>A role suit in the gacha's replies.</summary>
public class BodySuitData
{
    public long id;
    public string? displayName, cover;
    public int stars, bodyType;

    /// <summary>Items collected, items in all.</summary>
    public List<int>? progress;

    public int status;
}
