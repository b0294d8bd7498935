using System.Collections;

namespace Lumo.Character;

/// <summary>
/// Feeds the face tracker from a camera of this machine, and frames the face that it finds in a preview.
/// </summary>
public class LumoFaceCaptureWebCamAgent : Component
{
    const string CameraPermission = "android.permission.CAMERA";

    static readonly Quaternion QuarterTurn = Maths.FromAngles(new Vector3(0, 0, 90));

    public int cameraWidth = 640, cameraHeight = 960, cameraFrameRate = 30;

    CameraFeed? _webCamTexture;
    FaceSample? _face;
    SceneObject? _previewRoot;
    RawImage? _previewImage;
    Image? _headFrame;

    public static LumoFaceCaptureWebCamAgent? instance { get; private set; }

    public string? currentDeviceName { get; private set; }

    public bool currentDeviceisFrontFacing { get; private set; }

    public bool IsPreviewing => _previewImage != null && _previewImage.Object.ActiveInScene;

    public static void Init()
    {
        if (instance != null) return;
        instance = new SceneObject("_WebCamAgent").Add<LumoFaceCaptureWebCamAgent>();
        instance.Object.Keep();
    }

    /// <summary>A routine.</summary>
    public IEnumerator StartFaceCatching()
    {
        var permission = Permissions.Ask(CameraPermission);
        yield return permission;
        if (permission.Result != Answer.Granted) yield break;

        if (EnumCamera() is not { } device)
        {
            EngineLog.Info("No Camera detected!", this);
            yield break;
        }

        SwitchCamera(device);
        StartPreview();
    }

    /// <summary>A camera that faces the user, if possible one of this machine; else the first, or none.</summary>
    public static FeedDevice? EnumCamera() =>
        CameraFeed.Devices.FirstOrDefault(device => device.Front && !device.Name.Contains("Remote"))
        ?? CameraFeed.Devices.LastOrDefault(device => device.Front) ?? CameraFeed.Devices.FirstOrDefault();

    public void SwitchCamera(FeedDevice device)
    {
        CloseCamera();
        foreach (var size in device.Sizes) EngineLog.Info($"Supported Resolution:{size.X} x {size.Y}", this);
        (currentDeviceName, currentDeviceisFrontFacing) = (device.Name, device.Front);
        _webCamTexture = CameraFeed.Open(device.Name, cameraWidth, cameraHeight, cameraFrameRate);
        _previewImage.OrNull()?.Texture = _webCamTexture?.Picture;
        if (_webCamTexture != null) Faces.Source.Start();
    }

    public void StopCamera()
    {
        CloseCamera();
        StopPreview();
    }

    public void StartPreview()
    {
        if (_previewRoot == null) _previewRoot = CreatePreview();
        _previewRoot.Active = true;
        _previewImage.OrNull()?.Texture = _webCamTexture?.Picture;
    }

    public void StopPreview() => _previewRoot.OrNull()?.Active = false;

    public float[] GetRawRotation() => [Head.X, Head.Y, Head.Z, Head.W];

    public float[] GetExpressions() => _face?.Weights ?? [];

    public float[] GetTranslation() => _face?.Translation is { } place ? [place.X, place.Y, place.Z] : [0, 0, 0];

    public Quaternion GetRotation() => PostProcessRotation(Head with { X = -Head.X, Z = -Head.Z });

    public static Quaternion PostProcessRotation(Quaternion turn) => QuarterTurn * turn;

    public static float[] PostProcessPositon(float[] place) => [place[1], -place[0], place[2]];

    /// <summary>The face's rectangle is empty while none is seen.</summary>
    public (RectF Camera, RectF Face) GetCameraAndFaceRect() =>
        (new RectF(0, 0, cameraWidth, cameraHeight), _face?.Face ?? default);

    Quaternion Head => _face?.Head ?? Quaternion.Identity;

    protected override void OnFrame()
    {
        if (_webCamTexture is { NewFrame: true })
            Faces.Source.See(_webCamTexture.Picture, Sensors.Acceleration, !currentDeviceisFrontFacing);
    }

    protected override void OnLate()
    {
        if (_webCamTexture == null) return;
        if (Faces.Source.Read(out var sample)) _face = sample;
        if (!Faces.Source.Tracking) _face = null;
        UpdatePreview();
    }

    protected override void OnDestroyed()
    {
        CloseCamera();
        Destroy(_previewRoot);
    }

    void CloseCamera()
    {
        if (_webCamTexture == null) return;
        Faces.Source.Stop();
        _webCamTexture.Close();
        (_webCamTexture, _face) = (null, null);
    }

    SceneObject CreatePreview()
    {
        var root = Copy(Assets.Load<SceneObject>("FacePreview")!);
        root.Name = "_PreviewRootGO";
        root.Keep();
        (_previewImage, _headFrame) = (root.InChildren<RawImage>(), root.InChildren<Image>());
        return root;
    }

    void UpdatePreview()
    {
        if (_previewImage == null || _headFrame == null) return;
        _previewImage.Enabled = _headFrame.Enabled = _face != null;

        var (camera, face) = GetCameraAndFaceRect();
        _previewImage.Rect.SizeDelta = camera.Size;
        _headFrame.Rect.AnchoredPosition = new Vector2(face.X, face.Y + (800 - face.Height) * 0.3f);
        _headFrame.Rect.SizeDelta = new Vector2(face.Width, 2 * face.Height);
    }
}
