using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo.App;

/// <summary>Picks people for a mention.</summary>
public class RemindPanel : BasePanel
{
    public Button makesureButton, cancelButton;
    public RemindDataSource Scroller;

    /// <param name="data">A <see cref="RemindInfo"/>.</param>
    public override void OnLoad(object? data)
    {
        cancelButton.Clicked.Add(Close);
        if (data is not RemindInfo remindInfo) return;
        remindInfo.dic.Clear();
        Scroller.UserId = $"{DataManager.Instance.userInfo?.id}";
        Scroller.Get<RemindUserScrollerController>()!.Set(remindInfo.dic, makesureButton);
        makesureButton.Clicked.Add(() =>
        {
            remindInfo.confirmAction();
            Close();
        });
    }
}
