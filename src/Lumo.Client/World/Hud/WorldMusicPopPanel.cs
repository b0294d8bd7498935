using Lumo.App.CreatePanel;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.Produce;

namespace Lumo.App;

/// <summary>Chooses another music for the map. Only this user hears it, until it is removed or the map is left.</summary>
public class WorldMusicPopPanel : ProducePopSubPanel, IMusicPicker
{
    public UIScrollView music_List;
    public UsingMusicPanel usingMusic;

    public string Used => World.OwnMusic;

    protected override (UIScrollView, string) Kind => (music_List, CurrentCellData.music);

    static WorldManager World => WorldManager.Instance;

    static AudioMixerManager Mixer => AudioMixerManager.Instance;

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        Pieces.Add(usingMusic, UIObjectAnimationHelper.Bottom);
        usingMusic.Cancelled += Remove;
        usingMusic.UpdateText(Used);
    }

    public override void OnExit()
    {
        base.OnExit();
        ProduceAudioManager.Instance.StopPreview();

        // Who is called away has left the map before.
        if (World.MapId != 0) Mixer.SetMapBGMPlayOrPause(true, false);
    }

    /// <summary>A piece that cannot be had leaves the sheet open.</summary>
    public async Task Use(CreateAMD_CommonData piece)
    {
        var model = piece.ToModel();
        var clip = await UIDialogManager.Instance.WhileLoading(
            ProduceAudioManager.Load(model.assetType, model.assetAddress ?? ""));
        if (!clip)
        {
            Say(LocaleKey.ProduceAudioManager_PreviewMusic_Toast1);
            return;
        }

        BackgroundChangeControl.Instance.PlayInMap(clip);
        World.OwnMusic = piece.displayName;
        if (this) usingMusic.EnterAnimation(Used, Close);
    }

    void Remove()
    {
        World.OwnMusic = "";
        BackgroundChangeControl.Instance.PlayInMap(null);
        Close();
    }
}
