namespace Lumo.App.Panel;

/// <summary>All role suits, to look at.</summary>
public class RoleSuitMallPanel : BasePanel
{
    const float ToastSeconds = 3;

    public Button ExitButton;
    public RoleSuitScrollerController RoleSuitScrollerController;

    public override void OnLoad(object? data)
    {
        ExitButton.Clicked.Add(Close);
        RoleSuitScrollerController.clickCellCallback = suit => Show(suit).Forget();
    }

    static async Task Show(RoleSuitData suit)
    {
        var answer = await Dialogs.WhileLoading(HttpManager.Instance.GetBodySuit(suit.id));
        if (answer.Ok) Panels.PushPanel(ScreenName.RoleSuitDisplayPanel, answer.data);
        else Dialogs.Toast(answer.error, ToastSeconds);
    }
}
