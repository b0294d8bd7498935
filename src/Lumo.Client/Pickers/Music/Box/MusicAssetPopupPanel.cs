/*
 * Lets the user try, choose and drop the music of a shoot. Open loads the catalogue on the first
 * entry and fills the lists, and the music box calls back into Try, Use and Drop. Trying only
 * starts a preview; Use and Drop change the choice and refresh the bar through ShowChosen.
 * Unloading the popup stops the preview.
 */
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.AssetBundles;

namespace Lumo.App.CreatePanel;

/// <summary>Chooses the music of a shoot from the music box. A bar names the chosen piece, and can drop it.</summary>
public class MusicAssetPopupPanel : SheetPopupPanel
{
    public RectNode bottomPanel;
    public ProduceFirstScrollController firstScrollController;
    public ProduceMusicBox secondBoxController;
    public Image usingMusic;
    public Label usingMusicName;
    public Button cancel;

    bool _isOpen, _changing;

    protected override RectNode Sheet => bottomPanel;

    static ProduceAudioManager Music => ProduceAudioManager.Instance;

    static bool IsMultiple => ProduceStatusController.Instance.M_ProduceType.isMultiple;

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        cancel.Clicked.Add(Drop);
        // The box is also told whether several pieces can be chosen; Use closes the popup only if
        // not.
        secondBoxController.SetCallback(cell => Try(cell).Forget(), cell => Use(cell).Forget(), Drop, IsMultiple);
        ShowChosen();
    }

    public override void OnEnter()
    {
        base.OnEnter();
        Open().Forget();
    }

    /// <summary>What was only tried is not the choice.</summary>
    public override void OnUnload() => Music.StopPreview();

    async Task Open()
    {
        if (_isOpen) return;
        // Set before the await, so that entering again while the catalogue loads does not load it
        // twice.
        _isOpen = true;
        var catalogue = await ProduceCatalogue.Load(ProduceOptionType.music);
        if (!this) return;
        secondBoxController.SetData(catalogue.Count);
        firstScrollController.SetData(catalogue, secondBoxController);
    }

    async Task Try(ProduceMusicCell cell)
    {
        // While one preview loads, further tries are dropped and not queued. A row without data is
        // ignored.
        if (_changing || cell.cellData is not { } piece) return;
        // The piece is held in a local from here on, so that the row can be compared with it after
        // the wait.
        _changing = true;
        cell.StartLoadAsset();
        var plays = false;
        try
        {
            plays = await Music.PreviewMusic(piece.assetData, AssetLoadMode.Silent);
        }
        finally
        {
            // Released even if the preview throws, since otherwise no piece could be tried any
            // more.
            _changing = false;
        }

        // The popup may have closed, and the row may show another piece.
        if (!this) Music.StopPreview();
        else if (cell.cellData == piece) cell.EndLoadAsset(plays);
    }

    async Task Use(ProduceMusicCell cell)
    {
        // If the row is empty, the music cannot be used or the popup has gone meanwhile, the bar
        // stays as it is and nothing is closed.
        if (cell.cellData is not { } piece || !await Music.UseMusic(piece.assetData, AssetLoadMode.Normal) || !this) return;
        ShowChosen();
        if (!IsMultiple) Close();
    }

    void Drop()
    {
        if (!Music.IsDifferentMusic()) Music.StopPlay();
        Music.ClearMusic();
        ShowChosen();
    }

    void ShowChosen()
    {
        // An empty name stands for no music, and then the bar's entry is hidden.
        usingMusic.Object.Active = Music.playedMusicName != "";
        usingMusicName.Text = Music.playedMusicName;
    }
}
