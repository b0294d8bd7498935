using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.Tool;

namespace Lumo.App.User;

/// <summary>Writes the own introduction.</summary>
public class UserEditIntroducePanel : WritingPanel
{
    public Button exitButton, saveButton;
    public TextInput introduce;

    UserInformation _tempInfomation;

    protected override bool HasWords => DataManager.Instance.userInfo is { } me && introduce.Text != me.intro;

    /// <param name="data">Its action runs before the page leaves.</param>
    public override void OnLoad(object? data)
    {
        if (data is ProduceAssetPanelData given) _data = given;
        exitButton.Clicked.Add(Close);
        saveButton.Clicked.Add(SaveChanges);
        _tempInfomation = DataTool.DeepCopy(DataManager.Instance.userInfo!);
        introduce.Text = _tempInfomation.intro;
        introduce.Changed.Add(_ => saveButton.Interactable = true);
        saveButton.Interactable = false;
    }

    public override void OnEnter() => WriteIn(introduce).Forget();

    public override void OnBeforeExit() => _data.onExitBefore?.Invoke();

    public async Task SaveChanges()
    {
        if (string.IsNullOrWhiteSpace(introduce.Text)) introduce.Text = "";
        _tempInfomation.intro = introduce.Text;
        var saved = await Dialogs.WhileLoading(
            HttpManager.Instance.UpdateUserProfile(null, null, null, null, _tempInfomation.intro));
        if (!saved.Ok)
        {
            Dialogs.Toast(saved.error, 2);
            return;
        }

        if (DataManager.Instance.userInfo is { } me)
            UserDataManager.Instance.UpdateData(new() { id = me.id, intro = me.intro });
        Say(LocaleKey.UserEditIntroducePanel_SaveChanges_Toast);
        Done();
    }
}
