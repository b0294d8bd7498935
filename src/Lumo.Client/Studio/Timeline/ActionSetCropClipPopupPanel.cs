using Lumo.App.Data;
using Lumo.App.Produce;
using Lumo.Character;

namespace Lumo.App.Panel;

/// <summary>Renames or deletes a saved combination. The avatar stands still meanwhile.</summary>
public class ActionSetCropClipPopupPanel : SheetPopupPanel
{
    const string Naming = LocaleKey.ActionSetCropClipPopupPanel_ReNameEvent_ShowDialog2ButtonsWithInput;
    const string Deletion = LocaleKey.ActionSetCropClipPopupPanel_DeleteEvent_ShowDialog2Buttons;
    const float MessageSeconds = 2;

    public RectNode bottomPanel;
    public Label txtCropName;
    public Button btnReName, btnDelete, btnCancel;

    ActionCombinePopupPanel _list;
    CombinationRow _row;

    protected override RectNode Sheet => bottomPanel;

    static CharacterAnimationController? Avatar => CharacterAnimationController.Own;

    public override void OnLoad(object? data)
    {
        exitButton = btnCancel;
        base.OnLoad(data);
        _list = ActionCombinePopupPanel.Current!;
        _row = _list.Opened!;
        txtCropName.Text = _row.Name;
        btnReName.Clicked.Add(ReNameEvent);
        btnDelete.Clicked.Add(DeleteEvent);
        Avatar.OrNull()?.PauseCurrent();
    }

    public override void OnUnload() => Avatar.OrNull()?.ContinueCurrent();

    async Task ReNameEvent()
    {
        Pieces.Exit();
        var name = await Dialogs.AskName(Text(Naming, 0), _row.Name, Text(Naming, 1), Text(Naming, 2));
        if (name == null)
        {
            Pieces.Enter();
            return;
        }

        Close();
        if (name == _row.Name) Say(LocaleKey.ActionSetCropClipPopupPanel_ReNameEvent_ShowDialog2ButtonsWithInput_info1);
        else if (Told(await Dialogs.WhileLoading(HttpManager.Instance.UpdateCombineList(_row.Id, name))))
        {
            _row.Name = name;
            if (_list) _list.ShowMarks();
        }
    }

    async Task DeleteEvent()
    {
        Pieces.Exit();
        if (!await Dialogs.Ask(
            Text(Deletion, 0), Locale.GetText(Locale.KeyAt(Deletion, 1), _row.Name),
            Text(Deletion, 2), Text(Deletion, 3)))
        {
            Pieces.Enter();
            return;
        }

        Close();
        if (!Told(await Dialogs.WhileLoading(HttpManager.Instance.DeleteCombineList(_row.Id)))) return;
        if (SavedCombination.Playing == _row.Id) Avatar.OrNull()?.SetAnimatorState();
        if (_list) _list.Remove(_row);
    }

    static string Text(string key, int number) => Locale.GetText(Locale.KeyAt(key, number));

    /// <summary>Passes on what the server says, and answers whether it has agreed.</summary>
    static bool Told(ResultWithCodeAndData<string> reply)
    {
        Dialogs.Toast(reply.Ok ? reply.data : reply.error, MessageSeconds);
        return reply.Ok;
    }
}
