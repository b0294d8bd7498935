namespace Lumo;

public delegate void VideoFinishCallBack();

/// <summary>Shows a picture until a film of this device is played beside it.</summary>
public class VideoPlayerListener : Component
{
    /// <summary>Carries a raw image.</summary>
    public SceneObject Thumbnail;

    public VideoPlayer videoPlayer;

    /// <summary>Kept for whoever plays the film.</summary>
    public VideoFinishCallBack? videoFinishCallBack;

    string _path = "";

    /// <param name="path">Of the film; a picture is shown at once.</param>
    /// <param name="videoFinishCallBack">Kept only.</param>
    public void SetVideoData(string path, VideoFinishCallBack? videoFinishCallBack)
    {
        EngineLog.Info(path);
        (_path, this.videoFinishCallBack) = (path, videoFinishCallBack);
        ShowThumbnail(path).Forget();
    }

    public void PlayVideo() => videoPlayer.Open(_path, play: true);

    async Task ShowThumbnail(string file)
    {
        var picture = await Wait.OnWorker(() => Texture.Decode(File.ReadAllBytes(file)));
        if (_path == file && Thumbnail) Thumbnail.Get<RawImage>()!.Texture = picture;
        else Destroy(picture);
    }
}
