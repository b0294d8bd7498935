namespace Lumo;

/// <summary>The names that the "channelinfo" file of a package may give.</summary>
public static class DistributorChannel
{
    public const string APPSTORE = "AppStore";
    public const string CHINA = "China";
    public const string HUAWEI = "Huawei";
    public const string XIAOMI = "Xiaomi";
    public const string OPPO = "Oppo";
    public const string VIVO = "Vivo";
    public const string TENCENT = "Tencent";
    public const string BILIBILI = "Bilibili";
    public const string DOUYIN = "DouYin";
    public const string WEIBO = "WeiBo";
    public const string TAPTAP = "TapTap";
    public const string TOUTIAO = "TouTiao";
    public const string GUANGDIANTONG = "GuangDianTong";
    public const string KUAISHOU = "KuaiShou";
    public const string HAOYOUKUAIBAO = "HaoYouKuaiBao";
    public const string GLOBAL = "Global";
    public const string GOOGLE = "Google";
    public const string QOOAPP = "QooApp";
    public const string TAPTAPGLOBAL = "TapTapGlobal";
    public const string APKPURE = "apkpure";
    public const string ITCH = "itch";
    public const string OPPOGLOBAL = "OPPOGlobal";
    public const string HUAWEIGLOBAL = "HuaweiGlobal";
    public const string XIAOMIGLOBAL = "XiaomiGlobal";
    public const string VIVOGLOBAL = "VivoGlobal";

    /// <summary>None where the region decides.</summary>
    internal static ChannelCode? CodeOf(string name) => name switch
    {
        APPSTORE => ChannelCode.iOS,
        HUAWEI => ChannelCode.HuaweiAll,
        XIAOMI => ChannelCode.Xiaomi,
        OPPO => ChannelCode.Oppo,
        VIVO => ChannelCode.Vivo,
        TENCENT => Environment.Is64BitProcess ? ChannelCode.Tencent : ChannelCode.Tencent32Bit,
        BILIBILI => ChannelCode.Bilibili,
        DOUYIN => ChannelCode.TikTok,
        WEIBO => ChannelCode.WeiBo,
        TAPTAP => ChannelCode.TapTap,
        TOUTIAO => ChannelCode.TouTiao,
        GUANGDIANTONG => ChannelCode.GuangDianTong,
        KUAISHOU => ChannelCode.KuaiShou,
        HAOYOUKUAIBAO => ChannelCode.HaoYouKuaiBao,
        GLOBAL => ChannelCode.Global,
        GOOGLE => ChannelCode.Google,
        QOOAPP => ChannelCode.QooApp,
        TAPTAPGLOBAL => ChannelCode.TapTapGlobal,
        APKPURE => ChannelCode.ApkPure,
        ITCH => ChannelCode.Itch,
        OPPOGLOBAL => ChannelCode.OppoGlobal,
        HUAWEIGLOBAL => ChannelCode.HuaweiGlobal,
        XIAOMIGLOBAL => ChannelCode.XiaomiGlobal,
        VIVOGLOBAL => ChannelCode.VivoGlobal,
        _ => null
    };
}
