namespace Lumo.App.Data;

/// <summary>Something the user obtained during this run.</summary>
public class UserOwnedItem
{
    public long id;

    /// <summary>"asset", "coin" or "diamond".</summary>
    public string? type;

    public AssetMetaData? assetMetaData;
    public long amount;
}

public class UserOwnedAsset
{
    public string? name;
}

public class UserOwnedConsumable
{
    public string? name;
    public CInt amount;
}

public class UserCurrency
{
    public CInt amount;
}

/// <summary>The balances; <see cref="leaf"/> counts sparkles.</summary>
public class UserAssetConsumble
{
    public long id, userId;
    public int coin, diamond, leaf, gachaCoin;
}

public class RenameCardData
{
    public int cardCount, renameCardTips, currencyType, price, renameCycleTime;
}
