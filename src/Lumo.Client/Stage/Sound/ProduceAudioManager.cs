using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.AssetBundles;

namespace Lumo.App;

/// <summary>
/// The music of a shoot: one piece that is being tried, and the one that was chosen and plays with the stage. A clip
/// has the address of its piece as its name.
/// </summary>
public class ProduceAudioManager : MonoSingleton<ProduceAudioManager>
{
    const string MusicFolder = "Music", CoverFolder = "MusicThumbnael";
    const int OfHost = 7, OfDevice = 8;
    const float Loudness = 0.5f;

    static readonly string[] SoundFiles = [".mp3", ".ogg", ".wav"];

    public SoundSource m_PreviewAudio, m_CoderAudio;

    /// <summary>The chosen piece as the user knows it; empty without one.</summary>
    public string playedMusicName = "";

    readonly NewestWish _wish = new();
    string _triedName = "";
    SoundClip? _coderClip, _tempClip;
    float _parseTime;
    bool _parse;

    public AssetLoadStates LoadState { get; private set; }

    public string CoderMusicName
    {
        get => playedMusicName;
        set => playedMusicName = value;
    }

    /// <summary>The chosen piece; none without one.</summary>
    public ProduceAssetModel? CoderMusic => _coderClip.OrNull() is not { Name: var address } ? null
        : new() { assetAddress = address, assetType = OfHost, assetName = address.Split('/')[^1] };

    /// <summary>The chosen piece is a file of the user, which nobody else has.</summary>
    public bool IsOwnFile => _coderClip.OrNull()?.Name.StartsWith("file://", StringComparison.Ordinal) == true;

    /// <summary>The address of the piece that is tried, else of the chosen one; empty without either.</summary>
    public string TempMusic => _tempClip ? _tempClip.Name : _coderClip ? _coderClip.Name : "";

    /// <summary>Of the same piece, as the user knows it.</summary>
    public string TempMusicName => _tempClip && IsDifferentMusic() ? _triedName : playedMusicName;

    static AudioMixerManager Mixer => AudioMixerManager.Instance;

    static CurrentCellData Choices => CurrentCellData.Instance;

    /// <summary>Plays a piece to try it. A failure is told to the user.</summary>
    public async Task<bool> PreviewMusic(ProduceAssetModel? parseData, AssetLoadMode loadMode)
    {
        var overtaken = _wish.For(parseData?.assetAddress ?? "");
        if (parseData is not { assetAddress: { } address } || (_tempClip && address == TempMusic))
        {
            LoadState = AssetLoadStates.success;
            return true;
        }

        LoadState = AssetLoadStates.loading;
        var loading = Load(parseData.assetType, address);
        var clip = loadMode == AssetLoadMode.Silent
            ? await loading
            : await UIDialogManager.Instance.WhileLoading(loading, null, ForgetLoading);
        if (overtaken.IsCancellationRequested)
        {
            Destroy(clip);
            return false;
        }

        // What is heard goes on when the new piece cannot be played.
        if (!clip)
        {
            return Fail(parseData.assetType == OfDevice
                ? LocaleKey.ProduceAudioManager_PreviewMusic_Toast : LocaleKey.ProduceAudioManager_PreviewMusic_Toast1);
        }

        StopPlay();
        m_CoderAudio.Clip = null;
        clip.Name = address;
        (_tempClip, _triedName) = (clip, parseData.assetName ?? "");
        Preview(clip);
        (_parse, LoadState) = (false, AssetLoadStates.success);
        return true;
    }

    /// <summary>Chooses a piece for the shoot; without data the one that is being tried.</summary>
    public async Task<bool> UseMusic(ProduceAssetModel? parseData, AssetLoadMode loadMode)
    {
        if (parseData != null && !await PreviewMusic(parseData, loadMode)) return false;
        m_CoderAudio.Clip = null;
        if (_coderClip != _tempClip) Destroy(_coderClip);
        (_coderClip, _parseTime) = (_tempClip, 0);
        if (parseData == null) return _coderClip;

        playedMusicName = parseData.assetName ?? "";
        Choices.SetUsingID(CurrentCellData.music, (long)parseData.id);
        return true;
    }

    /// <summary>The chosen piece plays with the stage, from its start.</summary>
    public void PlayCoderMusic()
    {
        if (!_coderClip) return;
        Mixer.ClearMusic(m_PreviewAudio);
        PlayChosenFrom(0);
    }

    /// <summary>A picker closes: what was only tried goes, and the chosen piece is heard again.</summary>
    public void StopPreview()
    {
        ForgetLoading();
        if (!_tempClip || !IsDifferentMusic()) return;
        DropPreview();
        if (!_coderClip) return;
        _tempClip = _coderClip;
        Preview(_coderClip);
    }

    /// <summary>Pauses the music with the stage.</summary>
    public void StopPlay()
    {
        // After a picker has closed, the chosen piece plays where pieces are tried.
        var playing = _coderClip && m_PreviewAudio.Clip == _coderClip ? m_PreviewAudio : m_CoderAudio;
        if (playing.Playing) _parseTime = playing.Time;
        _parse = true;
        Mixer.StopRecorderAudioSource();
        if (IsDifferentMusic()) DropPreview();
        else Mixer.ClearMusic(m_PreviewAudio);
    }

    /// <summary>Goes on where <see cref="StopPlay"/> has paused.</summary>
    public void ContinueAudio()
    {
        if (_parse && _coderClip) PlayChosenFrom(_parseTime);
        _parse = false;
    }

    public bool IsDifferentMusic() => _coderClip != _tempClip;

    /// <summary>Drops the chosen piece.</summary>
    public void ClearMusic()
    {
        if (!_coderClip) return;
        Mixer.ClearMusic(m_CoderAudio);

        // While it is also the piece that is tried, it is still heard.
        if (m_PreviewAudio.Clip != _coderClip) Destroy(_coderClip);
        (_coderClip, playedMusicName) = (null, "");
        Choices.RestUsingID(CurrentCellData.music);
    }

    /// <summary>Stops and forgets everything, also what is still loading.</summary>
    public void Clean()
    {
        ForgetLoading();
        Mixer.ClearMusic(m_PreviewAudio);
        Mixer.ClearMusic(m_CoderAudio);
        Choices.RestUsingID(CurrentCellData.music);
        Destroy(_coderClip);
        Destroy(_tempClip);
        (_coderClip, _tempClip, playedMusicName) = (null, null, "");
    }

    /// <summary>A file of the content host, kept on the device. None for other files than sounds.</summary>
    public static async Task<SoundClip?> DownLoadMusicAsset(string path)
    {
        if (!SoundFiles.Any(path.EndsWith) || await Fetch(MusicFolder, path) is not { } file) return null;
        var clip = await SoundClip.FromFile(file);

        // A damaged file must not stay for good.
        if (!clip) File.Delete(file);
        return clip;
    }

    /// <summary>A cover of the content host, kept on the device.</summary>
    public static async Task<Texture?> DownLoadMusicThumbnail(string path)
    {
        if (await Fetch(CoverFolder, path) is not { } file) return null;
        var cover = await Wait.OnWorker(() => Texture.Decode(File.ReadAllBytes(file)));
        if (!cover) File.Delete(file);
        return cover;
    }

    /// <summary>The path of the file on the device; none when it cannot be had.</summary>
    static async Task<string?> Fetch(string folder, string path)
    {
        var file = Path.Combine(Folders.Data, folder, path.Split('/')[^1]);
        if (await Wait.OnWorker(() => CacheFile.Read(file) != null)) return file;
        if (await HttpManager.Instance.DownloadWithGet(path) is not { } bytes) return null;
        try
        {
            CacheFile.Write(file, bytes);
            return file;
        }
        catch (Exception e) when (SafeFile.IsFileError(e))
        {
            EngineLog.Warn($"The music cannot be kept. {e.Message}");
            return null;
        }
    }

    /// <summary>A piece of the host, or a file of the user.</summary>
    public static Task<SoundClip?> Load(int type, string address) => type switch
    {
        OfHost => DownLoadMusicAsset(address),
        OfDevice => SoundClip.FromFile(address),
        _ => Task.FromResult<SoundClip?>(null),
    };

    bool Fail(string key)
    {
        LoadState = AssetLoadStates.faild;
        UIDialogManager.Instance.Toast(Locale.GetText(key));
        return false;
    }

    void Preview(SoundClip clip)
    {
        Mixer.SetPreviewAudioSource(clip);
        (m_PreviewAudio.Loop, m_PreviewAudio.Volume) = (true, Loudness);
        Mixer.SetAudioState(m_PreviewAudio, true, false);
    }

    void PlayChosenFrom(float seconds)
    {
        (m_CoderAudio.Clip, m_CoderAudio.Loop, m_CoderAudio.Volume) = (_coderClip, true, Loudness);
        m_CoderAudio.Stop();
        Mixer.SetAudioState(m_CoderAudio, true, false);
        if (seconds > 0) m_CoderAudio.Time = seconds;
    }

    void ForgetLoading()
    {
        _wish.Drop();
        if (LoadState == AssetLoadStates.loading) LoadState = AssetLoadStates.none;
    }

    void DropPreview()
    {
        Mixer.ClearMusic(m_PreviewAudio);
        Destroy(_tempClip);
        _tempClip = null;
    }
}
