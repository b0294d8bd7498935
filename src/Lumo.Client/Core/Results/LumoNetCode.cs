namespace Lumo;

/// <summary>
/// Result codes: those the client makes itself ("-1", "E_", "C_", "W_") and those of the servers that callers test, with the
/// names of their sentences in content/data/messages.txt.
/// </summary>
public static class LumoNetCode
{
    public const string Default = "-1";
    public const string SerializeFailed = "E_1";
    public const string ParameterError = "E_2";
    public const string UpLoadFailed = "E_3";
    public const string HTTPOK = "200";

    /// <summary>postGone, commentGone, itemGone</summary>
    public const string Gone = "A0103";

    /// <summary>outfitName</summary>
    public const string OutfitNameRefused = "A0201";

    /// <summary>accountGone</summary>
    public const string AccountGone = "A0402";

    /// <summary>avatarUnreadable</summary>
    public const string AvatarUnreadable = "A0406";

    /// <summary>coinsShort</summary>
    public const string TooFewCoins = "A0407";

    /// <summary>avatarNotOwned</summary>
    public const string AvatarNotOwned = "A0410";

    /// <summary>diamondsShort</summary>
    public const string TooFewDiamonds = "A0411";

    /// <summary>accountAsleep</summary>
    public const string AccountAsleep = "A0412";

    /// <summary>blockedPair</summary>
    public const string BlockedPair = "A0413";

    /// <summary>noRoom</summary>
    public const string NoRoom = "A0430";

    /// <summary>signedInElsewhere</summary>
    public const string SignedInElsewhere = "A0431";

    /// <summary>actionGone, actionLocked, productGone</summary>
    public const string ACTIONOUTLINE = "A1011";

    /// <summary>actionPay</summary>
    public const string NotEnoughForMotion = "A1017";

    /// <summary>requestGone</summary>
    public const string RequestGone = "A1206";

    /// <summary>relationChanged</summary>
    public const string RelationChanged = "A1207";

    public const string FAILPAY = "A1015";
    public const string COINlESS = "A0440";
    public const string VIOLATION = "A0450";

    /// <summary>productOffSale</summary>
    public const string CLIENTCASHPRODUCTOFFLINE = "A0904";

    public const string OK = "0";
    public const string SOCKET_DISCONNECTED = "C_001";
    public const string ExistSeq = "C_100";
    public const string TimeOut = "C_101";
    public const string Other = "C_1000";

    /// <summary>placeLost</summary>
    public const string PlaceLost = "1006";

    /// <summary>motionUnknown</summary>
    public const string WORLD_ACTION_OFF_LINE = "1011";

    /// <summary>motionPay</summary>
    public const string WORLD_ACTION_PAY_CURRENCY = "1014";

    /// <summary>motionOver</summary>
    public const string MotionOver = "1018";

    /// <summary>motionAgain</summary>
    public const string MotionAsked = "1019";

    /// <summary>teamMember</summary>
    public const string TogetherAlready = "1023";

    public const string SameMapError = "W_100";

    /// <summary>addFriendAlready, addFriendBusy, addFriendAway, addFriendOften, addFriendBlocked</summary>
    public const string ADDFRIENDFAIL = "A0408";
}
