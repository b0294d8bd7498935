namespace Lumo;

/// <summary>Knows the real cameras. It records the stage camera's path, and replays it on the shot's view.</summary>
public class CameraManager : MonoSingleton<CameraManager>
{
    readonly List<CameraController> _cameraControllers = [];
    PathCapturer? _capturer;
    int _timeIndex;
    bool _clipPlaying, _capturing;

    public Camera? Main => field = field.OrNull() ?? Camera.Main;

    public Camera? DefaultLightBGCamera =>
        field = field.OrNull() ?? SceneObject.Find("DefautLightBGCamera").OrNull()?.Get<Camera>();

    public void RegisterController(CameraController controller)
    {
        if (!_cameraControllers.Contains(controller)) _cameraControllers.Add(controller);
    }

    /// <summary>The stage camera; none without the start scene.</summary>
    public CameraController? GetController() => _cameraControllers.Find(static controller => controller);

    public void StartCapture()
    {
        _capturer ??= new PathCapturer(App.App.Instance.mainCamera);
        _clipPlaying = false;
        if (!_capturing) _capturer.ResetCapturer();
        _capturing = true;
    }

    public void StopCapture() => _capturing = false;

    /// <summary>Replays the recording from its start, in a loop.</summary>
    public void Restart()
    {
        if (_capturer is { HasAnimation: true }) (_clipPlaying, _timeIndex) = (true, 0);
    }

    public void Stop() => (_clipPlaying, _timeIndex) = (false, 0);

    /// <summary>Pauses the replay.</summary>
    public void Parse() => _clipPlaying = false;

    protected override void OnLate()
    {
        if (_capturing) _capturer!.UpdatePathCurve();
        if (_clipPlaying && CameraDirector.Instance.GetCineCamera(CameraDirector.CameraStatus.Shot).OrNull() is { } shot
            && _capturer!.EvaluateAnimation(shot, _timeIndex))
        {
            _timeIndex++;
        }
    }
}
