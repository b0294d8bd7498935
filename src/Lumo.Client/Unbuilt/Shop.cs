using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo.Unbuilt;

/// <summary>The store and its payments.</summary>
static class Shop
{
    /// <summary>For `IAPManager.Init`.</summary>
    public static void InitPayment()
    {
    }

    /// <summary>For `IAPManager.GetOrderUnread`.</summary>
    public static void GetOrderUnread()
    {
    }

    /// <summary>For the shortcuts of `DynamicBar`: the buttons here say that they lead nowhere.</summary>
    public static void RefuseShortcuts(Component entries)
    {
        foreach (var button in FieldBinder.All<Button>(entries)) button.Clicked.Add(Missing.TellUser);
    }

    /// <summary>For `ConsumbleGroup`.</summary>
    public static void ShowBalances(MainPanel home)
    {
        var data = DataManager.Instance;
        var labels = FieldBinder.All<RichLabel>(home);
        foreach (var label in labels.Where(label => label.Name is "coinText" or "diamondText"))
        {
            label.Text = $"{(label.Name == "coinText" ? data.GetUserCoinsCount() : data.GetUserDiamondsCount())}";
            RefuseShortcuts(label.Node.Parent!);
        }
    }
}
