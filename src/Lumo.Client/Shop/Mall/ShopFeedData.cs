using Lumo.App.Data;

namespace Lumo.App;

/// <summary>One card.</summary>
public class ItemFeedData(ShopDataSingleInstanced shop)
{
    public ShopDataSingleInstanced shop { get; } = shop;
}

/// <summary>A row of the mall: the left card, and the right one unless the page has come to its end.</summary>
public class ShopItemFeedData(ItemFeedData left)
{
    public ItemFeedData?[] datas { get; } = [left, null];
}

/// <summary>Which part of the mall a list opens with.</summary>
public class CategoryAllData
{
    public string displayLevelTwoName = "";

    /// <summary>One of <see cref="levelThreeList"/>; empty for all of them.</summary>
    public string activeTab = "";

    public string levelTwoName = "";
    public List<string> levelThreeList = [];
}

/// <summary>A node of the mall's tree. The names are what things are found by.</summary>
public class CategoryData
{
    public int categoryId, level;
    public string category = "";
    public string? icon;

    /// <summary>Not 0: it leads to the top-up page.</summary>
    public int type;

    public List<CategoryData> subCategoryList = [];
}
