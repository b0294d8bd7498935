using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo;

/// <summary>The user's drafts: browsing opens one for publishing, choosing deletes several.</summary>
public class DraftPanel : BasePanel
{
    internal const string VisitedKey = "Draft";
    const int DeleteAnswer = 1;

    public Button exitButton, cancelButton, chooseButton, deleteButton;
    public SceneObject deleteButtonGray, noCell;
    public DraftScrollerController scrollerController;

    /// <summary>False while drafts are being chosen.</summary>
    bool _canExit = true;

    public override void OnLoad(object? data)
    {
        exitButton.Clicked.Add(UIPanelManager.Instance.PopPanel);
        chooseButton.Clicked.Add(() => SetSelecting(true));
        cancelButton.Clicked.Add(() => SetSelecting(false));
        deleteButton.Clicked.Add(AskToDelete);
        scrollerController.TicksChanged += ShowButtons;
        DraftDataManager.Instance.Stored += ShowStored;
        if (Prefs.Has(VisitedKey)) return;

        Prefs.Set(VisitedKey, "t");
        UIDialogManager.Instance.ShowDialogMessageBox(
            Locale.GetText(LocaleKey.DraftPanel_OnLoad_ShowDialogMessageBox),
            Locale.GetText(LocaleKey.DraftPanel_OnLoad_ShowDialogMessageBox1),
            Locale.GetText(LocaleKey.DraftPanel_OnLoad_ShowDialogMessageBox2), null);
    }

    /// <summary>Each time, since a draft that was published meanwhile is gone.</summary>
    public override void OnBeforeEnter()
    {
        DraftDataManager.Instance.Refresh();
        SetSelecting(false);
    }

    public override bool CanPopPanel()
    {
        if (_canExit) return true;
        SetSelecting(false);
        return false;
    }

    protected override void OnDestroyed() => DraftDataManager.Instance.Stored -= ShowStored;

    /// <summary>A film of the last time can turn up while the user looks for it.</summary>
    void ShowStored()
    {
        if (_canExit) SetSelecting(false);
    }

    void SetSelecting(bool selecting)
    {
        _canExit = !selecting;
        scrollerController.OpenOrCloseToggle(selecting);
        ShowButtons();
    }

    void ShowButtons()
    {
        noCell.Active = DraftDataManager.Instance.DraftDict.Count == 0;
        exitButton.Object.Active = _canExit;
        chooseButton.Object.Active = _canExit && !noCell.Active;
        cancelButton.Object.Active = !_canExit;
        deleteButton.Object.Active = !_canExit && scrollerController.AnyTicked;
        deleteButtonGray.Active = !_canExit && !scrollerController.AnyTicked;
    }

    void AskToDelete() => UIDialogManager.Instance.ShowDialog2Buttons(
        Locale.GetText(LocaleKey.DraftPanel_OnLoad_AddListener_ShowDialog2Buttons),
        Locale.GetText(LocaleKey.DraftPanel_OnLoad_AddListener_ShowDialog2Buttons1),
        Locale.GetText(LocaleKey.DraftPanel_OnLoad_AddListener_ShowDialog2Buttons2),
        Locale.GetText(LocaleKey.DraftPanel_OnLoad_AddListener_ShowDialog2Buttons3), OnDeleteAnswered);

    void OnDeleteAnswered(int result)
    {
        if (result != DeleteAnswer || !Alive) return;
        scrollerController.Delete();
        SetSelecting(false);
    }
}
