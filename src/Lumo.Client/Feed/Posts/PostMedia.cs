using Lumo.App.Data;

namespace Lumo.App.UI;

/// <summary>The picture of a post, or the cover of its film and the film itself while a player is lent.</summary>
sealed class PostMedia
{
    const int Picture = 1, Film = 2;

    readonly RawImageControl _cover;
    readonly VideoView _view;
    readonly SceneObject _missing, _loading, _pictureMark, _filmMark;
    PostDataSingleInstanced? _post;
    VideoPlayer? _player;

    /// <param name="missing">Says that there is no picture to be had.</param>
    /// <param name="pictureMark">Shown on a picture.</param>
    /// <param name="filmMark">Shown on a running film.</param>
    public PostMedia(
        RawImageControl cover, SceneObject missing, VideoView view, SceneObject loading, SceneObject pictureMark,
        SceneObject filmMark)
    {
        (_cover, _missing, _view, _loading) = (cover, missing, view, loading);
        (_pictureMark, _filmMark) = (pictureMark, filmMark);
        cover.Failed += () => missing.Active = true;
        cover.Arrived += () => missing.Active = false;
    }

    public static bool IsPicture(PostDataSingleInstanced? post) => post?.type == Picture;

    public static bool IsFilm(PostDataSingleInstanced? post) => post?.type == Film;

    /// <summary>None for a post of an unknown kind.</summary>
    public static string? CoverOf(PostDataSingleInstanced? post) => post?.type switch
    {
        Picture => post.stream,
        Film => post.thumbnail,
        _ => null
    };

    public void Show(PostDataSingleInstanced post, WebTextureLoader pictures)
    {
        Stop();
        _post = post;
        _missing.Active = false;
        _pictureMark.Active = IsPicture(post);
        LoadCover(pictures);
    }

    /// <summary>Does nothing for a cover that is there or on its way.</summary>
    public void LoadCover(WebTextureLoader pictures) => _cover.Load(pictures, CoverOf(_post));

    /// <summary>Does nothing for a picture.</summary>
    public void Play(VideoPlayer player)
    {
        if (!IsFilm(_post) || _post!.stream is not { Length: > 0 } address) return;
        Stop();
        _player = _view.Player = player;
        player.Signal += OnSignal;
        player.Loop = _loading.Active = true;
        player.Open(address, play: true);
    }

    public void Resume() => _player.OrNull()?.Play();

    public void Stop()
    {
        if (_player)
        {
            _player.Signal -= OnSignal;
            _player.Close();
        }

        _player = _view.Player = null;
        _loading.Active = false;
        ShowFilm(false);
    }

    void OnSignal(VideoSignal signal, string error)
    {
        if (signal is not (VideoSignal.FirstFrame or VideoSignal.Error)) return;
        _loading.Active = false;
        ShowFilm(signal == VideoSignal.FirstFrame);
    }

    void ShowFilm(bool runs)
    {
        _cover.Object.Active = !runs;
        _view.Object.Active = _filmMark.Active = runs;
    }
}
