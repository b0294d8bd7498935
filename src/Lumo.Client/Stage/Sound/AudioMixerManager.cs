/*
 * Plays, pauses and mutes the music sources below its object, and sets the volume of mixers and
 * video players. A source first gets its clip through SetMusic and is then started through
 * SetAudioState, which keeps currentPlayingAudio up to date. Before a start,
 * AudioSourceRelatedController reads that list and calls back into SetAudioState to pause rivals.
 * The overloads that take a name look the source up and pass it on. Video players are not searched
 * for; they have to be added and removed by their users.
 */
namespace Lumo.App;

/// <summary>
/// The named sources of music below its object, the mixers, and whoever else can be heard. A name that fits nothing is
/// logged, and the call does nothing.
/// </summary>
public class AudioMixerManager : MonoSingleton<AudioMixerManager>
{
    const string MapMixer = "MapAudioMixer", RecordMixer = "RecordAudioMixer", Bgm = "Bgm", Master = "Master";
    /// <summary>
    /// These must equal the names of the sources, as Source compares them exactly.
    /// </summary>
    const string MapSource = "MapBGM", PreviewSource = "PreviewAudioSource", RecorderSource = "CoderAudioSource";
    const float Silence = -80, DecibelsOfOne = 60;

    public List<SoundMixer> mixer = [];

    /// <summary>
    /// One per object, collected once in OnCreated; a source added below the object later is not
    /// found by name.
    /// </summary>
    readonly List<SoundSource> _audioSources = [];
    readonly List<VideoPlayer> _mediaPlayers = [];

    /// <summary>What was started here and not paused, stopped or cleared since, in the order of starting.</summary>
    public List<SoundSource> currentPlayingAudio { get; } = [];

    /// <summary>The map's music was started, whether or not it is there yet.</summary>
    public bool PlaysInMap => currentPlayingAudio.Exists(static source => source && source.Name == MapSource);

    /// <summary>
    /// The listener is remembered, and looked up again when there was none or the remembered one
    /// has been destroyed.
    /// </summary>
    public SoundListener? lisener =>
        field = field.OrNull() ?? SceneObject.Find("CameraRig").OrNull()?.Get<SoundListener>();

    /// <summary>1 leaves the sound as it is, 0 is silence. A fade takes the place of one that still runs.</summary>
    public void SetAudioMixerVolume(string mixerName, string parameter, float value, float fadeTime = 0) =>
        SetAudioMixerVolume(Known(mixer.Find(each => each.Name == mixerName), mixerName), parameter, value, fadeTime);

    /// <inheritdoc cref="SetAudioMixerVolume(string, string, float, float)"/>
    public void SetAudioMixerVolume(SoundMixer? changed, string parameter, float value, float fadeTime = 0)
    {
        if (!changed || !changed.Group(parameter)) return;
        // The scale is linear in decibels: 1 gives 0, 0.5 gives -30 and 0.1 gives -54. The formula
        // would end at -60 for 0, so 0 is set apart and goes down to -80.
        var decibels = value == 0 ? Silence : DecibelsOfOne * (value - 1);
        var owner = changed.Group(parameter)!;
        // Fades belong to the group, so one on Bgm and one on Master of the same mixer do not end
        // each other. The old fade must also end before an immediate change, or it would go on
        // overwriting the new value.
        Tween.KillAll(owner);
        if (fadeTime == 0) changed.Set(parameter, decibels);
        else Tween.To(() => changed.Get(parameter), now => changed.Set(parameter, now), decibels, fadeTime, owner);
    }

    public void ControlMapBGM_Volume(float value, float fadeTime) =>
        SetAudioMixerVolume(MapMixer, Bgm, value, fadeTime);

    public void ControlMapAudioMixerVolume(float value, float fadeTime) =>
        SetAudioMixerVolume(MapMixer, Master, value, fadeTime);

    public void ControlRecordAudioMixerVolume(float value) => SetAudioMixerVolume(RecordMixer, Master, value);

    /// <summary>The source does not start. False without a clip.</summary>
    public bool SetMusic(SoundClip? audioClip, string audioSourceName)
    {
        // Without a clip the name is not even looked up, so no warning is logged for it.
        var source = audioClip ? Source(audioSourceName) : null;
        if (source) SetMusic(audioClip, source);
        return source;
    }

    /// <summary>
    /// Changes only the clip; whether the source plays, and the list of what plays, are left to the
    /// other methods.
    /// </summary>
    public void SetMusic(SoundClip? audioClip, SoundSource audioSource) => audioSource.Clip = audioClip;

    /// <summary>The clip gets the name, or without one the address.</summary>
    public async Task<bool> SetMusic(string assetAddress, string audioSourceName, string? assetName)
    {
        var clip = await ProduceAudioManager.DownLoadMusicAsset(assetAddress);
        clip.OrNull()?.Name = string.IsNullOrEmpty(assetName) ? assetAddress : assetName;
        // A failed download arrives here as null and gives false, and the source keeps the clip it
        // had.
        return SetMusic(clip, audioSourceName);
    }

    public Task<bool> SetMapBGM(string assetAddress, string? assetName = null) =>
        SetMusic(assetAddress, MapSource, assetName);

    public bool SetMapBGM(SoundClip? audioClip) => SetMusic(audioClip, MapSource);

    public bool SetPreviewAudioSource(SoundClip? audioClip) => SetMusic(audioClip, PreviewSource);

    /// <summary>Plays or pauses. Playing pauses those that must not sound at the same time.</summary>
    public void SetAudioState(string audioName, bool state, bool ignoreMutexRelated)
    {
        var source = Source(audioName);
        if (source) SetAudioState(source, state, ignoreMutexRelated);
    }

    /// <inheritdoc cref="SetAudioState(string, bool, bool)"/>
    public void SetAudioState(SoundSource audioSource, bool state, bool ignoreMutexRelated)
    {
        EngineLog.Info((state ? "播放：" : "暂停：") + audioSource.Name);
        if (state)
        {
            // Rivals are paused before the new source is heard. They come back into this method
            // with state false, so this branch is not entered again, and the controller walks its
            // own copy of the list, which lets the removal below happen meanwhile.
            if (!ignoreMutexRelated) AudioSourceRelatedController.Instance.MutexLogic(audioSource);
            audioSource.Play();
            // A source that is started twice is listed once, and one without a clip is listed too,
            // which PlaysInMap relies on.
            if (!currentPlayingAudio.Contains(audioSource)) currentPlayingAudio.Add(audioSource);
        }
        else
        {
            audioSource.Pause();
            currentPlayingAudio.Remove(audioSource);
        }
    }

    public void SetMapBGMPlayOrPause(bool state, bool ignoreMutex) => SetAudioState(MapSource, state, ignoreMutex);

    public void SetPreviewAudioSourcePlayOrPause(bool state, bool ignoreMutex) =>
        SetAudioState(PreviewSource, state, ignoreMutex);

    public void SetRecorderAudioSourcePlayOrPause(bool state, bool ignoreMutex) =>
        SetAudioState(RecorderSource, state, ignoreMutex);

    public void StopAudioSource(string audioSourceName) => StopAudioSource(Source(audioSourceName));

    public void StopAudioSource(SoundSource? audioSource)
    {
        if (!audioSource || !audioSource.Clip) return;
        EngineLog.Info("Stop：" + audioSource.Name);
        // Pausing this way takes the source off the list; the Stop that follows also sends it back
        // to the beginning.
        SetAudioState(audioSource, false, true);
        audioSource.Stop();
    }

    public void StopPreviewAudioSource() => StopAudioSource(PreviewSource);

    public void StopRecorderAudioSource() => StopAudioSource(RecorderSource);

    /// <summary>Stops it and takes its clip away.</summary>
    public void ClearMusic(string audioSourceName) => ClearMusic(Source(audioSourceName));

    /// <inheritdoc cref="ClearMusic(string)"/>
    public void ClearMusic(SoundSource? audioSource)
    {
        if (!audioSource) return;
        // The clip is only detached, not destroyed. That is left to whoever owns it, as
        // ProduceAudioManager does after calling this.
        audioSource.Clip = null;
        currentPlayingAudio.Remove(audioSource);
    }

    public void ClearMapBGM() => ClearMusic(MapSource);

    public void ClearAllMusic() => _audioSources.ForEach(ClearMusic);

    /// <summary>From the beginning. The list of what plays stays as it is.</summary>
    public void RestartMusic(string audioSourceName, bool isIgnoreMutex) =>
        RestartMusic(Source(audioSourceName), isIgnoreMutex);

    /// <inheritdoc cref="RestartMusic(string, bool)"/>
    public void RestartMusic(SoundSource? audioSource, bool isIgnoreMutex)
    {
        if (!audioSource || !audioSource.Clip) return;
        // Play alone would go on from a paused position, so the source is stopped first.
        audioSource.Stop();
        if (!isIgnoreMutex) AudioSourceRelatedController.Instance.MutexLogic(audioSource);
        audioSource.Play();
    }

    /// <summary>
    /// Exclusion applies here, so restarting one source pauses listed others of its group.
    /// </summary>
    public void RestartAllMusic() => _audioSources.ForEach(source => RestartMusic(source, false));

    public void PauseAllMusic()
    {
        foreach (var source in _audioSources.Where(source => source.Clip)) SetAudioState(source, false, true);
    }

    /// <summary>Also those that did not play before.</summary>
    public void ContinueAllMusic(bool ignoreMutexRelation)
    {
        // Unless exclusion is ignored, a later source pauses an earlier one of its group: with A
        // and B in one group, A starts, then B pauses A, and only B is left playing.
        foreach (var source in _audioSources.Where(source => source.Clip))
            SetAudioState(source, true, ignoreMutexRelation);
    }

    public void SetAudioMute(string audioName, bool state)
    {
        var source = Source(audioName);
        if (source) SetAudioMute(source, state);
    }

    public void SetAudioMute(SoundSource audioSource, bool state) => audioSource.Mute = state;

    public void AddMediaPlayer(VideoPlayer mediaPlayer) => _mediaPlayers.Add(mediaPlayer);

    public void RemoveMediaPlayer(VideoPlayer mediaPlayer) => _mediaPlayers.Remove(mediaPlayer);

    /// <summary>Without a player: all that were added.</summary>
    public void SetMediaPlayerMuteState(bool state, VideoPlayer? mediaPlayer = null)
    {
        // Compares the bare reference, so a player that was passed but has since been destroyed
        // does not count as none and mute all the others.
        var all = ReferenceEquals(mediaPlayer, null);
        foreach (var player in _mediaPlayers.Where(each => all || each == mediaPlayer)) player.Mute = state;
    }

    /// <inheritdoc cref="SetMediaPlayerMuteState"/>
    public void SetTheMediaMuteState(bool state, VideoPlayer? mediaPlayer = null) =>
        SetMediaPlayerMuteState(state, mediaPlayer);

    public void SetMediaPlayerVolume(float value, float fadeTime)
    {
        foreach (var player in _mediaPlayers)
        {
            // The player owns its fade, so a new volume replaces a running one. Unlike mixers,
            // players take the value directly, limited to 0 to 1: 1.7 becomes 1.
            Tween.KillAll(player);
            if (fadeTime == 0) player.Volume = Maths.Clamp01(value);
            else Tween.To(() => player.Volume, now => player.Volume = now, Maths.Clamp01(value), fadeTime, player);
        }
    }

    protected override void OnCreated()
    {
        AllInChildren(_audioSources);
        // Where one object carries several sources, only the first stays, so calls that go through
        // all sources touch each object once.
        var ofOneObject = _audioSources.DistinctBy(source => source.Object).ToList();
        _audioSources.RemoveAll(source => !ofOneObject.Contains(source));
    }

    /// <summary>
    /// Logs a failed lookup and turns a destroyed object into a real null, so that callers can use
    /// plain null checks.
    /// </summary>
    static T? Known<T>(T? found, string name) where T : EngineObject
    {
        if (!found) EngineLog.Warn($"There is no {typeof(T).Name} \"{name}\".");
        return found.OrNull();
    }

    /// <summary>
    /// The first source with the name wins; destroyed ones are passed over.
    /// </summary>
    SoundSource? Source(string name) => Known(_audioSources.Find(source => source && source.Name == name), name);
}
