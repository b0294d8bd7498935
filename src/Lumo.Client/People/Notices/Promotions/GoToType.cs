namespace Lumo.App;

/// <summary>Where a tap on a promotion leads.</summary>
public enum GoToType { PHONE_BROWSER, APP_BROWSER, TOPIC, GACHA, MALL_ITEM }
