using Lumo.NativeServices;

namespace Lumo.App.Panel;

/// <summary>Lists the test accounts made before, and takes the name of a new one.</summary>
public class LocalAccountDialog : BaseDialog
{
    const int RowsInView = 3;

    public LayoutItem accountList;

    /// <summary>Copied for each account.</summary>
    public Button accountRow;

    public TextInput accountName;
    public Button cancelButton, createButton;

    Action<LocalAccount?>? _choose;

    public override bool IsAwaited => true;

    public override void InitDialog(string title, string content, string[] buttonTexts, int defaultButton = 0)
    {
    }

    /// <summary>Reports one account, or none when the user leaves.</summary>
    public void Offer(IReadOnlyList<LocalAccount> known, Action<LocalAccount?> choose)
    {
        _choose = choose;
        foreach (var account in known) AddRow(account);
        accountList.Object.Active = known.Count > 0;

        // Half a row more shows that the list goes on.
        accountList.Height = accountList.MinHeight = Math.Min(known.Count, RowsInView + 0.5f) * accountList.Height;

        createButton.Interactable = false;
        accountName.Changed.Add(text => createButton.Interactable = !string.IsNullOrWhiteSpace(text));
        accountName.Submitted.Add(_ => Create());
        createButton.Clicked.Add(Create);
        cancelButton.Clicked.Add(() => Choose(null));
        accountName.KeyboardChanged.Add(status =>
        {
            if (status == KeyboardStatus.Cancelled) Choose(null);
        });
    }

    public override void OnEscapeUsed() => Choose(null);

    protected override void OnFrame()
    {
        if (_choose != null && !accountName.Editing && !Input.AnyHeld) accountName.Activate();
    }

    void AddRow(LocalAccount account)
    {
        var row = Copy(accountRow, accountRow.Node.Parent);
        var caption = row.Node.Find("caption")!.Get<Label>()!;
        (row.Object.Active, caption.Tags, caption.Text) = (true, false, account.name);
        row.Clicked.Add(() => Choose(account));
    }

    void Create()
    {
        if (createButton.Interactable) Choose(new() { name = accountName.Text.Trim() });
    }

    void Choose(LocalAccount? account)
    {
        if (_choose is not { } choose) return;
        _choose = null;
        choose(account);
        OnClick(account == null ? -1 : 0);
    }
}
