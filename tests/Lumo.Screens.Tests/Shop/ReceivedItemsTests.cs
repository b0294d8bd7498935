using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo.Client.Tests;

public class ReceivedItemsTests : DialogTest
{
    static readonly string[] Names = ["Sparkles", "Summer straw", "Embroidered harbour jacket", "抽奖币"];

    [Theory]
    [InlineData(1, 787, 1, 0)]
    [InlineData(5, 936, 2, 60)]
    [InlineData(8, 936, 2, 240)]
    public void The_window_follows_the_number_of_items(int count, int width, int rows, int more)
    {
        Assert.False(Dialogs.ShowGetItemDialog("", "", [], Answers.Add));
        var items = Enumerable.Range(0, count)
            .Select(i => new DataManager.UserItemDisplay { displayName = Names[i % 4], count = 20, icon = "sparkle" });
        Dialogs.ShowGetItemDialog("", "", [.. items], Answers.Add);
        Play($"wait SureButton\nwait 0.5\npicture items-{count}");

        var dialog = Shown<GetItemDialog>()!;
        Assert.Equal((width, rows * 336 + more), (dialog.window.Area.Width, dialog.ViewPort.Rect.Area.Height));
        Assert.Equal((count, count > 6), (dialog.parentTransform.Count, dialog.scrollRect.Enabled));
        if (count > 1) Assert.Contains("straw\n<color", dialog.parentTransform.Child(1).InChildren<Label>()!.Text);
        Answer("SureButton");
        Assert.Equal([0], Answers);
    }

    [Fact]
    public void There_is_one_reward_list()
    {
        var view = UINotificationManager.Instance.GetRewardView()!;
        Assert.Same(view, UINotificationManager.Instance.GetRewardView());
        Assert.Equal("RewardViewRoot", view.Node.Parent!.Name);
    }
}
