namespace Lumo;

/// <summary>Plays a video from an address in a display over and over, with an indicator while it opens.</summary>
public class WebVideoDisplay : Component
{
    VideoView? _videoDisplay;
    SceneObject? _loadingDisplay;
    VideoPlayer? _mediaPlayer;

    /// <summary>None while closed.</summary>
    public string? VideoUrl { get; private set; }

    /// <summary>From opening until the first frame or the failure.</summary>
    public bool IsLoading { get; private set; }

    public void SetVideoDisplay(VideoView? display)
    {
        _videoDisplay = display;
        if (display == null)
        {
            EngineLog.Error("WebVideoDisplay:Display Component is Null!!!");
            return;
        }

        if (_mediaPlayer != null) display.Player = _mediaPlayer;
        display.Enabled = false;
    }

    public void SetPlayer(VideoPlayer? player)
    {
        _mediaPlayer.OrNull()?.Signal -= VideoEvent;
        _mediaPlayer = player;
        if (player == null)
        {
            EngineLog.Error("WebVideoDisplay:MediaPlayer is Null!!!");
            return;
        }

        _videoDisplay.OrNull()?.Player = player;
        player.Signal += VideoEvent;
        player.Loop = true;
    }

    public void PlayVideo(string? url)
    {
        Bind();
        if (url == VideoUrl || string.IsNullOrEmpty(url) || !_mediaPlayer || !_videoDisplay) return;
        VideoUrl = url;
        _videoDisplay.Enabled = false;
        ShowLoading(true);
        _mediaPlayer.Open(url, play: true);
    }

    public void CloseVideo()
    {
        _mediaPlayer.OrNull()?.Close();
        _videoDisplay.OrNull()?.Enabled = false;
        VideoUrl = null;
        ShowLoading(false);
    }

    public void VideoEvent(VideoSignal signal, string error)
    {
        if (signal is not (VideoSignal.Error or VideoSignal.FirstFrame)) return;
        ShowLoading(false);
        _videoDisplay.OrNull()?.Enabled = signal == VideoSignal.FirstFrame;
        if (signal == VideoSignal.Error) EngineLog.Error($"WebVideoDisplay:Load Video Error!!! Error Type:{error}");
        else _videoDisplay.OrNull()?.Object.Active = true;
    }

    protected override void OnCreated()
    {
        Bind();
        ShowLoading(IsLoading);
    }

    protected override void OnEnabled()
    {
        if (_mediaPlayer && _mediaPlayer.Paused) _mediaPlayer.Play();
    }

    protected override void OnDestroyed()
    {
        CloseVideo();
        _mediaPlayer.OrNull()?.Signal -= VideoEvent;
    }

    /// <summary>
    /// Also before playing, since an object that stays off until the first frame is not created yet. A list has no
    /// display of its own: it lends its player to those of its cells.
    /// </summary>
    void Bind()
    {
        if (_mediaPlayer != null) return;
        if (_videoDisplay == null && Get<VideoView>() != null) SetVideoDisplay(Get<VideoView>());
        SetPlayer(_videoDisplay && _videoDisplay.Player ? _videoDisplay.Player : Add<VideoPlayer>());
    }

    void ShowLoading(bool loading)
    {
        IsLoading = loading;
        _loadingDisplay.OrNull()?.Active = loading;
    }
}
