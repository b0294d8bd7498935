/*
 * Plays the whole way from the user's edit page through buying a rename card to the new name, once
 * in each language, with a picture at each stage. The steps form one script, where each wait holds
 * back the next tap until its panel is there.
 */
namespace Lumo.Client.Tests;

public class RenameJourneyTests : ShopTest
{
    [Theory]
    [InlineData("en")]
    [InlineData("zh")]
    public void A_new_name_costs_a_card(string language)
    {
        GoHome(language);
        App.Panel.UIPanelManager.Instance.PushPanel("UserEditPanel");
        Play($"""
            tap modifyButton
            wait ModifyNamePanel
            wait 1
            picture rename-{language}
            tap modifyNameButton
            wait button2
            wait 0.4
            picture rename-buy-{language}
            tap button2
            wait PopupDialog1ButtonsWithIcon
            wait 0.5
            picture rename-bought-{language}
            tap button1
            wait gone PopupDialog1ButtonsWithIcon
            tap nameInput
            key ctrl+a
            type Juniper 7
            tap nextButton
            wait UserEditPanel
            wait 0.5
            picture renamed-{language}
            """);
        // The typed space is dropped, so "Juniper 7" is stored as "Juniper7".
        Assert.Equal("Juniper7", Account.userInfo!.name);
    }
}
