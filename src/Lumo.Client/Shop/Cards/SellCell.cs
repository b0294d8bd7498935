namespace Lumo.App.Panel;

/// <summary>Leads to the page of one pack, from wherever it stands.</summary>
public class SellCell : Component
{
    const string Pack = "com.orvin.kuvo.gift_1";
    const int AnyHeight = 100;

    public Button button;

    protected override void OnCreated() => button.Clicked.Add(() =>
        ExpenseDetailArgument.Open(ScreenName.BonusDetailPopPanel, new(new() { id = Pack }, AnyHeight)));
}
