using Lumo.App.UI;

namespace Lumo.Client.Tests;

public class RewardViewTests : ClientTest
{
    readonly LumoRewardView _view;

    public RewardViewTests() => _view = Show("UINotifications/LumoRewardScrollView").Get<LumoRewardView>()!;

    string Shown
    {
        get
        {
            List<LumoScrollItem> lines = [];
            _view.AllInChildren(lines);
            return string.Concat(lines.Select(line => line.GetData()!.content));
        }
    }

    [Theory]
    [InlineData(300, "abc", "def")]
    [InlineData(100, "a", "b")]
    public void Lines_that_do_not_fit_wait_for_their_turn(int room, string first, string second)
    {
        _view.Get<ScrollArea>()!.Viewport.SetSize(Axis.Vertical, room);
        Add("b", "d", "e", "f");
        _view.InsertData<LumoRewardScrollItemAMD>(-1, new() { content = "a" });
        _view.InsertData<LumoRewardScrollItemAMD>(2, new() { content = "c" });
        Assert.Equal(first, Shown);

        Advance(7.5);
        Assert.Equal(second, Shown);

        Advance(40);
        Assert.False(_view.Object.Active);
    }

    [Fact]
    public void A_line_that_was_cleaned_away_while_leaving_stays_its_full_time_when_used_again()
    {
        Add("a");
        Advance(7.1);
        _view.CleanData();
        Add("Cloud hoodie");
        _view.InsertData<LumoRewardScrollItemCurrency>(int.MaxValue, new() { content = " +20 coins" });
        Advance(6);

        Picture("rewards");
        Assert.Equal("Cloud hoodie +20 coins", Shown);
    }

    void Add(params string[] texts)
    {
        foreach (var text in texts) _view.InsertData<LumoRewardScrollItemAMD>(int.MaxValue, new() { content = text });
    }
}
