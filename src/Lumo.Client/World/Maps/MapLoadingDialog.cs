using Lumo.App.Panel;

namespace Lumo.App;

/// <summary>Covers the screen while a map is on its way.</summary>
public class MapLoadingDialog : Component, IMapLoadingDialog
{
    const float FadeSeconds = 0.3f, UncoverSeconds = 1;

    public Image background, circleLoadingAnim;

    readonly TaskCompletionSource _covers = new();
    MapLoadingAnim _mapLoadingAnim;
    bool _isLoadingSceneFinish;

    enum MapLoadingAnim { bgShow, circleShow, circleDisable, bgDisable }

    public Task Covers => _covers.Task;

    /// <summary>What is loaded begins under the fading ground.</summary>
    public void Init(object? mapData, Action? callback)
    {
        _isLoadingSceneFinish = false;
        circleLoadingAnim.Object.Active = false;
        background.Color = background.Color with { A = 0 };
        Go(MapLoadingAnim.bgShow);
        callback?.Invoke();
    }

    public void Close(bool success)
    {
        _isLoadingSceneFinish = true;
        if (_mapLoadingAnim == MapLoadingAnim.circleShow) Go(MapLoadingAnim.circleDisable);
    }

    protected override void OnDestroyed() => _covers.TrySetResult();

    void Go(MapLoadingAnim next)
    {
        _mapLoadingAnim = next;
        if (next != MapLoadingAnim.bgShow) _covers.TrySetResult();
        switch (next)
        {
            case MapLoadingAnim.bgShow:
                Fade(background, 1, FadeSeconds,
                    () => Go(_isLoadingSceneFinish ? MapLoadingAnim.bgDisable : MapLoadingAnim.circleShow));
                break;
            case MapLoadingAnim.circleShow:
                circleLoadingAnim.Color = circleLoadingAnim.Color with { A = 0 };
                circleLoadingAnim.Object.Active = true;
                Fade(circleLoadingAnim, 1, FadeSeconds, null);
                break;
            case MapLoadingAnim.circleDisable:
                Fade(circleLoadingAnim, 0, FadeSeconds, () => Go(MapLoadingAnim.bgDisable));
                break;
            case MapLoadingAnim.bgDisable:
                circleLoadingAnim.Object.Active = false;
                Fade(background, 0, UncoverSeconds, () => Destroy(Object));
                break;
        }
    }

    static void Fade(Image image, float alpha, float seconds, Action? done)
    {
        Tween.KillAll(image);
        var fade = image.FadeTo(alpha, seconds);
        if (done != null) fade.OnDone(done);
    }
}
