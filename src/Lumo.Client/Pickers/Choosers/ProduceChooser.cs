using Lumo.App.Data;
using Lumo.App.Produce;

namespace Lumo.App.CreatePanel;

/// <summary>
/// The sheet of a chooser: categories, and below them what can be shot with. A tap applies it; one thing at a time.
/// </summary>
public class ProduceChooser : Component
{
    public RectNode bottomPanel;
    public Button exitButton;
    public ProduceFirstScrollController firstScrollController;
    public ProduceSecondBoxController secondBoxController;

    /// <summary>Names who made the chosen background.</summary>
    public SceneObject messageBG;
    public RichLabel messageDialog;

    ProduceOptionType _option;
    bool _isOpen;

    /// <summary>No tap is being carried out.</summary>
    public bool FinishChange { get; private set; } = true;

    /// <summary>Gets each cell that is tapped, before it is applied.</summary>
    public Action<Component>? Changing { get; set; }

    /// <summary>Gets each cell that has been applied while the user puts motions together.</summary>
    public Action<Component>? Combined { get; set; }

    /// <summary>Once; a chooser that comes back finds everything as it was.</summary>
    public async Task Open(ProduceOptionType option)
    {
        if (_isOpen) return;
        (_isOpen, _option) = (true, option);
        var catalogue = await ProduceCatalogue.Load(option);
        if (!this) return;
        secondBoxController.SetData(catalogue, option, cell => Apply(cell).Forget());
        firstScrollController.SetData(catalogue, secondBoxController);
        if (option == ProduceOptionType.background) ShowAssetAuthor();
    }

    /// <summary>Lets go of the selected sticker as soon as nothing is being edited.</summary>
    protected override void OnFrame()
    {
        if (Ui.Selected == null) StickersControl.Instance.MissFocus();
    }

    async Task Apply(ProduceBaseCell cell)
    {
        if (!FinishChange || cell.cellData is not { } data) return;
        FinishChange = false;
        cell.StartLoadAsset();
        Changing?.Invoke(cell);
        var applied = false;
        try
        {
            applied = await ProduceAssetManager.Instance.ParseProduceCell(data.assetData);
        }
        finally
        {
            FinishChange = true;
        }

        if (!this) return;

        // The cell may show something else by now.
        if (cell.cellData == data) cell.EndLoadAsset(applied);
        if (applied && UIPopupPanelManager.Instance.isActionCombine) Combined?.Invoke(cell);
        if (_option == ProduceOptionType.background) ShowAssetAuthor();
    }

    void ShowAssetAuthor()
    {
        var author = BackgroundChangeControl.Instance.ShownBackGround?.assetAuthor;
        messageBG.Active = !string.IsNullOrEmpty(author);
        messageDialog.Text = $"Credit by <b>{author}</b>";
    }
}
