/*
 * Opens chooser pages on the panel stack and drives them with short scripts of waits, taps and
 * keys. The constructor first brings up SettingChangePanel and lets it settle, so that a page
 * pushed by a test has a known panel beneath it to return to. Both tests then wait for cell2
 * before they look at the page.
 */
using Lumo.App;
using Lumo.App.Command;
using Lumo.App.CreatePanel;
using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo.Client.Tests;

/// <summary>The pages that lead to one chooser, as links open them.</summary>
public class ChooserTests : StageTest
{
    public ChooserTests()
    {
        PutOwn();
        CommandManager.Instance.Init();
        Panels.PushPanel("SettingChangePanel");
        Until(() => !Panels.PanelChanging);
    }

    static UIPanelManager Panels => UIPanelManager.Instance;

    [Theory]
    [InlineData("ProduceActionPanel", "movementButton", "MovementPopupPanel")]
    [InlineData("ProduceShotPanel", "sightButton", "SightPopupPanel")]
    [InlineData("ProduceBackgroundPanel", null, null)]
    [InlineData("ProduceEffectPanel", null, null)]
    public void A_page_goes_with_its_chooser(string page, string? button, string? child)
    {
        Panels.PushPanel(page);
        Play($"wait cell2\nwait 1\npicture chooser-{page}\ntap cell2\nwait selectedIcon");
        // Rows with null have no popup to open. For the others, closing the popup must leave the
        // page itself on top.
        if (button != null)
        {
            Play($"tap {button}\nwait {child}\nkey back\nwait gone {child}\nwait cell2");
            Assert.Equal(page, Panels.GetCurrentPanelName());
        }

        // A page above takes the chooser down, and it comes back afterwards.
        Panels.PushPanel("UserGraphicSettingPanel");
        // The name alone isn't enough: the panel change must also be over before the next pop.
        Until(() => Panels.GetCurrentPanelName() == "UserGraphicSettingPanel" && !Panels.PanelChanging);
        Panels.PopPanel();
        Play("wait cell2\nwait 1\nkey back");
        Until(() => Panels.GetCurrentPanelName() == "SettingChangePanel" && !Panels.PanelChanging);
    }

    [Fact]
    public void A_grid_shows_the_kind_that_it_is_opened_with()
    {
        Panels.PushPanel("ProduceAssetGridPanel", new ProduceAssetPanelData { currentOption = "effect" });
        Play("wait cell2");
        Assert.NotNull(Panels.currentPanel!.InChildren<EffectSource>());
    }
}
