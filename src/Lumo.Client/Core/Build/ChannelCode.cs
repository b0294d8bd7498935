namespace Lumo;

/// <summary>The distributor of a package as the servers number it; 20000 and above are overseas.</summary>
public enum ChannelCode
{
    Undefined = -1,
    China = 0,
    iOS = 100,
    HuaweiAll = 201,
    Xiaomi = 300,
    Oppo = 400,
    Vivo = 500,
    Tencent = 600,
    Tencent32Bit = 602,
    Bilibili = 700,
    TikTok = 800,
    WeiBo = 900,
    TapTap = 1000,
    TouTiao = 1100,
    GuangDianTong = 1200,
    KuaiShou = 1300,
    HaoYouKuaiBao = 1400,
    Global = 20000,
    Google = 20100,
    QooApp = 20200,
    TapTapGlobal = 20300,
    ApkPure = 20400,
    Itch = 20500,
    OppoGlobal = 20600,
    HuaweiGlobal = 20700,
    XiaomiGlobal = 20800,
    VivoGlobal = 20900
}
