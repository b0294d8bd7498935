/*
 * Shows one piece of music in a ProduceMusicBox and keeps its look in step with what
 * ProduceAudioManager plays. Init binds the cell to a model and a box. From then on OnFrame
 * compares the address of the piece with TempMusic and calls SetSelected when the answer has
 * changed, so cells need not tell each other that another piece has started. The use button hands
 * the cell to the box.
 */
using Lumo.App.UI;

namespace Lumo.App.CreatePanel;

/// <summary>A piece of music. A tap plays it, and then its button takes it for the shoot.</summary>
public class ProduceMusicCell : ProduceBaseCell
{
    public Label musicName, musicDuration;
    public Image play, stop, downloadingImg;
    public Button useMusicButton;
    public Color selectColor, unSelectColor;

    /// <summary>The room of the title, in which one that is cut off runs while the piece plays.</summary>
    public RectNode nameMask;
    public TextRunHorizontalScroller textRunScroll;

    protected ProduceMusicBox Box { get; private set; }

    protected bool Selected { get; private set; }

    /// <summary>What plays.</summary>
    bool Plays => cellData!.assetData.assetAddress == ProduceAudioManager.Instance.TempMusic;

    bool IsCut => musicName.PreferredWidth > nameMask.Area.Width;

    public void Init(ProduceAssetModel model, ProduceMusicBox box)
    {
        (Box, callback) = (box, cell => box.callback?.Invoke((ProduceMusicCell)cell));
        cellData = new(model.iconAddress, model, ProduceOptionType.music);
        (musicName.Text, musicDuration.Text) = (model.assetName ?? "", model.weight ?? "");
        downloadingImg.Object.Active = false;
        SetSelected(Plays);
    }

    public override void OnClick()
    {
        // The piece that plays already ignores the tap, so the base does not handle it a second
        // time.
        if (!Selected) base.OnClick();
    }

    public override void SetSelected(bool selected)
    {
        Selected = selected;
        play.Object.Active = !selected;
        stop.Object.Active = selected;
        useMusicButton.Object.Active = selected;
        musicName.Color = selected ? selectColor : unSelectColor;
        // A title 300 wide in a room of 200 runs, one of 150 stands still. The label and the
        // running text take turns, so the title never shows twice.
        var runs = selected && IsCut;
        musicName.Object.Active = !runs;
        textRunScroll.Object.Active = runs;
        if (runs) textRunScroll.Init(nameMask, musicName.Text, selectColor);
        else textRunScroll.Stop();
    }

    public override void StartLoadAsset()
    {
        // Neither icon fits while the piece loads. The download picture also holds back OnFrame
        // until EndLoadAsset hides it.
        play.Object.Active = stop.Object.Active = false;
        downloadingImg.Object.Active = true;
    }

    public override void EndLoadAsset(bool successed)
    {
        downloadingImg.Object.Active = false;
        base.EndLoadAsset(successed);
    }

    protected override void OnCreated() => useMusicButton.Clicked.Add(UseMusic);

    protected override void OnFrame()
    {
        // The null check must come first, because Plays reads cellData, which Init sets.
        if (cellData != null && !downloadingImg.Object.Active && Plays != Selected) SetSelected(Plays);
    }

    protected virtual void UseMusic() => Box.useCallBack?.Invoke(this);
}
