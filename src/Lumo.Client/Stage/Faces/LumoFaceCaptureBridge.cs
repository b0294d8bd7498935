using Lumo.Character;

namespace Lumo;

/// <summary>Captures the user's own face, and hands its samples to the own avatar.</summary>
public class LumoFaceCaptureBridge : MonoSingleton<LumoFaceCaptureBridge>
{
    public const string CameraPermission = "android.permission.CAMERA";

    /// <summary>Seconds between two samples.</summary>
    const float asyncInterval = 0.06f;

    const float CameraSeconds = 0.1f;

    float _asyncTime = asyncInterval;
    bool _faceCatching, _facecatchFlag, _parseFlag;
    FaceSample? _last;

    /// <summary>A sample of the own face, as the avatar shows it. For whoever tells the other players.</summary>
    public event Action<FaceDetection.BlendShapeData>? Captured;

    /// <summary>Setting it to true opens no camera: see <see cref="StartFaceCatch"/>.</summary>
    public bool FaceCatching
    {
        get => _faceCatching;
        set
        {
            // What was switched off during a pause stays off after it.
            (_faceCatching, _facecatchFlag) = (value, _facecatchFlag && value);
            if (!value) StopFaceCatch();
        }
    }

    static FaceCatchDataSource? Own => CharacterManager.Instance.GetController().OrNull()?.faceDataSource;

    /// <summary>What the tracker saw last.</summary>
    FaceSample? Latest
    {
        get
        {
            if (Faces.Source.Read(out var sample)) _last = sample;
            return Faces.Source.Tracking ? _last : null;
        }
    }

    /// <summary>False without permission, or when the tracker does not start.</summary>
    public async Task<bool> StartFaceCatch()
    {
        await Wait.Seconds(CameraSeconds);
        var mayStart = Permissions.State(CameraPermission) == Answer.Granted;
        if (!mayStart || !Faces.Source.Start()) return _faceCatching = false;

        await Wait.Seconds(CameraSeconds);
        _faceCatching = true;
        Own.OrNull()?.FaceDetection.OrNull()?.StartHeadIK();
        return true;
    }

    /// <summary>Nothing happens without an own avatar.</summary>
    public void StopFaceCatch(bool stopIK = true)
    {
        if (!CharacterManager.Instance.GetController()) return;
        _faceCatching = false;
        if (stopIK) Own.OrNull()?.FaceDetection.OrNull()?.StopHeadIK();
        CloseCamera();
    }

    /// <summary>False goes on only if it ran before the pause.</summary>
    public void PauseFaceCatching(bool pause)
    {
        if (!pause)
        {
            if (_facecatchFlag) StartFaceCatch().Forget();
            return;
        }

        _facecatchFlag = _faceCatching;
        if (_faceCatching) StopFaceCatch(false);
    }

    public void CloseCamera() => Faces.Source.Stop();

    public void GetTracking(out bool faceTracking) => faceTracking = Faces.Source.Tracking;

    /// <summary>The face is empty while none is seen.</summary>
    public void GetCameraAndFaceRects(out RectF cameraRect, out RectF faceRect)
    {
        var sample = Latest;
        (cameraRect, faceRect) =
            (new RectF(0, 0, _last?.CameraSize.X ?? 0, _last?.CameraSize.Y ?? 0), sample?.Face ?? default);
    }

    /// <summary>Its length is the distance of the head, in a measure of the tracker's own.</summary>
    public Vector3 GetPostProcessedTranslation(bool mirror = false)
    {
        var place = Latest?.Translation ?? Vector3.Zero;
        return new Vector3(place.Y, mirror ? place.X : -place.X, place.Z);
    }

    protected override void OnStep()
    {
        if (!_faceCatching) return;
        _asyncTime += Clock.StepLength;
        if (_asyncTime < asyncInterval || Latest is not { } seen) return;
        _asyncTime = 0;
        var head = seen.Head;
        var sample = new FaceDetection.BlendShapeData
        {
            data = [.. seen.Weights],
            neckData = [head.X, head.Y, head.Z, head.W]
        };
        Own.OrNull()?.SetFaceData(sample, isDrivenByRemote: false);
        Captured?.Invoke(sample);
    }

    protected override void OnPaused(bool paused)
    {
        if (!paused)
        {
            if (_parseFlag) StartFaceCatch().Forget();
            return;
        }

        _parseFlag = _faceCatching;
        if (_faceCatching) StopFaceCatch();
    }
}
