namespace Lumo.App.UI;

/// <summary>Tells of a gain in one currency.</summary>
public class LumoRewardScrollItemCurrency() : LumoRewardScrollItem(height: 68);
