using Lumo.App.Data;

namespace Lumo.App.UI;

/// <summary>The picture of a post, or the cover of its film and the film itself while a player is lent.</summary>
sealed class PostMedia
{
    const int Picture = 1, Film = 2;

    readonly RawImageControl cover;
    readonly VideoView view;
    readonly SceneObject missing, loading, pictureMark, filmMark;
    PostDataSingleInstanced? _post;
    VideoPlayer? _player;

    /// <param name="missing">Says that there is no picture to be had.</param>
    /// <param name="pictureMark">Shown on a picture.</param>
    /// <param name="filmMark">Shown on a running film.</param>
    public PostMedia(
        RawImageControl cover, SceneObject missing, VideoView view, SceneObject loading, SceneObject pictureMark,
        SceneObject filmMark)
    {
        (this.cover, this.missing, this.view, this.loading) = (cover, missing, view, loading);
        (this.pictureMark, this.filmMark) = (pictureMark, filmMark);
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
        missing.Active = false;
        pictureMark.Active = IsPicture(post);
        LoadCover(pictures);
    }

    /// <summary>Does nothing for a cover that is there or on its way.</summary>
    public void LoadCover(WebTextureLoader pictures) => cover.Load(pictures, CoverOf(_post));

    /// <summary>Does nothing for a picture.</summary>
    public void Play(VideoPlayer player)
    {
        if (!IsFilm(_post) || _post!.stream is not { Length: > 0 } address) return;
        Stop();
        _player = view.Player = player;
        player.Signal += OnSignal;
        player.Loop = loading.Active = true;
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

        _player = view.Player = null;
        loading.Active = false;
        ShowFilm(false);
    }

    void OnSignal(VideoSignal signal, string error)
    {
        if (signal is not (VideoSignal.FirstFrame or VideoSignal.Error)) return;
        loading.Active = false;
        ShowFilm(signal == VideoSignal.FirstFrame);
    }

    void ShowFilm(bool runs)
    {
        cover.Object.Active = !runs;
        view.Object.Active = filmMark.Active = runs;
    }
}
