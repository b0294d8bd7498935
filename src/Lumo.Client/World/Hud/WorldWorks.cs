using Lumo.App;

namespace Lumo;

/// <summary>Photos and films from the world: the map's music makes way while one is looked at.</summary>
static class WorldWorks
{
    const float MusicFadeSeconds = 3;

    public static ProducePublishData New(ProducePublishType type) => WithoutMusic(StageWork.New(type));

    /// <summary>None when no picture could be kept.</summary>
    public static async Task<ProducePublishData?> TakePhoto() =>
        await StageWork.TakePhoto() is { } work ? WithoutMusic(work) : null;

    static ProducePublishData WithoutMusic(ProducePublishData work)
    {
        work.onEnter = static () => AudioMixerManager.Instance.ControlMapBGM_Volume(0, MusicFadeSeconds);
        work.onExit = static () => AudioMixerManager.Instance.ControlMapBGM_Volume(1, MusicFadeSeconds);
        return work;
    }
}
