using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.AssetBundles;

namespace Lumo.App.CreatePanel;

/// <summary>Chooses the music of a shoot. A bar names the chosen piece, and can drop it.</summary>
public class MusicPanel : CreateBasePanel, IMusicPicker
{
    public UIScrollView music_List;
    public Image usingMusic;
    public Label usingMusicName;
    public Button cancel;

    /// <summary>Of the name on the bar, in characters.</summary>
    public int max_Lenth = 15;

    /// <summary>In which the bar comes and goes.</summary>
    public float animationSpeed = 0.3f;

    protected override (UIScrollView, string) Kind => (music_List, CurrentCellData.music);

    public string Used => Music.playedMusicName;

    static ProduceAudioManager Music => ProduceAudioManager.Instance;

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        Pieces.Add(usingMusic, UIObjectAnimationHelper.Bottom);
        cancel.Clicked.Add(Drop);
        ShowBar();
    }

    public override void OnExit()
    {
        base.OnExit();
        Music.StopPreview();
    }

    /// <summary>Takes a piece for the shoot, and closes. A piece that cannot be had leaves the picker open.</summary>
    public async Task Use(CreateAMD_CommonData piece)
    {
        if (!await Music.UseMusic(piece.ToModel(), AssetLoadMode.Normal) || !this) return;
        ShowBar();
        var bar = usingMusic.Rect;
        bar.AnchoredPosition = new(0, -bar.Area.Height);
        bar.MoveYTo(0, animationSpeed).OnDone(() =>
        {
            if (Panels.GetCurrentPanel() == this && !Panels.PanelChanging) Close();
        });
    }

    void ShowBar()
    {
        usingMusic.Object.Active = Music.playedMusicName != "";
        usingMusicName.Text = Music.playedMusicName.Shortened(max_Lenth, "…");
    }

    void Drop()
    {
        if (!Music.IsDifferentMusic()) Music.StopPlay();
        Music.ClearMusic();
        var bar = usingMusic.Rect;
        bar.MoveYTo(-bar.Area.Height, animationSpeed).OnDone(ShowBar);
    }
}
