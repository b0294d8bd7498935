using Lumo.Character;

namespace Lumo;

/// <summary>Chooses what the stage camera shows. Its children are the views, in the order of their status.</summary>
public class CameraDirector : SingletonMono<CameraDirector>
{
    static readonly Dictionary<CameraTransition, float> TransitionDurationDict = new()
    {
        [new(CameraStatus.World, CameraStatus.Main)] = 0,
    };

    /// <summary>Where a return to the shooting camera leads.</summary>
    public CameraStatus defaultProduce = CameraStatus.Produce;

    /// <summary>The own avatar's root, then <see cref="TempHeadTarget"/>.</summary>
    public TargetGroup CineTargetGroup;

    public CharacterBundingHelper TempHeadTarget;

    CameraBrain? _cmBrain;
    VirtualCamera[] _cmVirtualCameras = [];
    VirtualCamera? _outCamera;
    CameraStatus _stashedStatus;
    bool _initialized, _statusChanged = true;

    public enum CameraStatus
    {
        Main, Role, Face, Body, Height, Produce, Shot, Helper, Default, Free, Standard, World, WorldProduce,
        FirstPerson, Feet
    }

    public CameraStatus _status { get; private set; } = CameraStatus.Default;

    public VirtualCamHelper? CM_MainCamHelper => Rig(CameraStatus.Main) as VirtualCamHelper;

    public ProduceCamHelper? CM_ProduceCamHelper => Rig(CameraStatus.Produce) as ProduceCamHelper;

    public WorldCamHelper? CM_WorldCamHelper => Rig(CameraStatus.World) as WorldCamHelper;

    public ShotCamHelper? CM_ShotCamHelper => Rig(CameraStatus.Shot) as ShotCamHelper;

    /// <summary>The rig of the view that the last switch left, if it is of this kind.</summary>
    public VirtualCamHelper? OutVCamHelper => _outCamera.OrNull()?.Get<VirtualCamHelper>();

    public float FieldOfView
    {
        set
        {
            foreach (var camera in _cmVirtualCameras) camera.Get<CameraHelperBase>().OrNull()?.SetFieldOfView(value);
        }
    }

    public CameraStatus GetCameraStatus() => _status;

    public void SetDefaultProduceCamera(CameraStatus status) => defaultProduce = status;

    /// <summary>None until the own avatar has been loaded once.</summary>
    public VirtualCamera? GetCineCamera(CameraStatus status) => _cmVirtualCameras.ElementAtOrDefault((int)status);

    /// <summary>
    /// Blends to a view. Before the own avatar is there, the last request waits and then takes effect as a cut.
    /// </summary>
    /// <param name="status">The live one only tells its rig to start over.</param>
    /// <param name="time">Seconds.</param>
    /// <param name="keepPosition">The rig resumes where it was.</param>
    public void SetCameraStatus(CameraStatus status, float time, bool keepPosition = false)
    {
        EngineLog.Info($"SetCameraStatus: {new CameraTransition(_status, status)}");
        Request(status, time, keepPosition);
    }

    /// <summary>
    /// A view that frames the own avatar keeps it whole above a sheet that covers this share of the screen's height.
    /// </summary>
    public void StandAbove(float sheet) => (Rig(_status) as FramingCamHelper).OrNull()?.StandAbove(sheet);

    public void UpdateCineTargetGroup()
    {
        if (CharacterManager.Instance.GetController().OrNull() is not { } avatar) return;
        TempHeadTarget.StartCalculate();
        CineTargetGroup.Members.Clear();
        CineTargetGroup.Members.Add(new() { Node = avatar.Node, Radius = 1 });
        CineTargetGroup.Members.Add(new() { Node = TempHeadTarget.Node, Radius = 1 });
    }

    public override string ToString() => "==================CAMERA INFO==================\n\n"
        + $"Main Camera isActiveAndEnabled? >> {App.App.Instance.OrNull()?.mainCamera.Running}\n"
        + $"Current Camera Status >> {_status}\n"
        + $"Stashed Camera Status >> {_stashedStatus}\n"
        + $"CharacterBundHelper Calculating? >> {TempHeadTarget.GetCalculate()}\n";

    protected override void OnStarted()
    {
        _cmBrain = CameraBrain.Current;
        _cmBrain.OrNull()?.Activated += OnCameraActivated;
    }

    // Late, when an avatar that has just appeared stands in its pose: its first picture is framed already.
    protected override void OnLate()
    {
        if (!_initialized) _initialized = OwnAvatarIsReady() && InitVirtualCameras();
        if (!_initialized) return;

        // First, since the rig of a waiting request measures the members.
        if (HasLostMember()) UpdateCineTargetGroup();
        if (!_statusChanged) Request(_stashedStatus, 0, keepPosition: false);
    }

    protected override void OnDestroyed()
    {
        _cmBrain.OrNull()?.Activated -= OnCameraActivated;
        base.OnDestroyed();
    }

    static bool OwnAvatarIsReady() => CharacterManager.Instance.SelfAssetController.OrNull()?.GetFinishLoad() == true;

    CameraHelperBase? Rig(CameraStatus status) => GetCineCamera(status).OrNull()?.Get<CameraHelperBase>();

    bool HasLostMember() => CineTargetGroup.Members.Exists(static member => !member.Node);

    bool InitVirtualCameras()
    {
        if (!CineTargetGroup)
        {
            EngineLog.Warn("Please set target group to camera director!");
            return false;
        }

        UpdateCineTargetGroup();
        _cmVirtualCameras =
            [.. Enumerable.Range(0, Node.Count).Select(i => Node.Child(i).Get<VirtualCamera>()!).Where(view => view)];
        if (_cmVirtualCameras is []) EngineLog.Warn("Please add virtual cameras to camera director as children!");
        return _cmVirtualCameras is not [];
    }

    void Request(CameraStatus status, float time, bool keepPosition)
    {
        time = TransitionDurationDict.GetValueOrDefault(new(_status, status), time);
        _statusChanged = ChangeLiveCam(status, time, keepPosition);
        if (_statusChanged) _status = status;
        else _stashedStatus = status;
    }

    bool ChangeLiveCam(CameraStatus camStatus, float time, bool keepPosition)
    {
        if (!_initialized) return false;
        if (GetCineCamera(camStatus).OrNull() is not { } camera)
        {
            EngineLog.Warn("Current camera status does not have corresponding virtual camera!");
            return false;
        }

        if (camStatus == _status)
        {
            Rig(camStatus).OrNull()?.ResetToEnter(keepPosition);
            return true;
        }

        if (CameraManager.Instance.GetController().OrNull() is not { coutroBrain: var brain }) return false;
        (_outCamera, brain.BlendTime, brain.Middle) = (brain.Live, time, TempHeadTarget.Node);

        // It is still on when it was left within this frame, or while the stage camera rested.
        camera.Object.Active = false;
        Rig(camStatus).OrNull()?.keepPosition = keepPosition;
        camera.Object.Active = true;
        return true;
    }

    void OnCameraActivated(VirtualCamera incoming, VirtualCamera? outgoing)
    {
        _outCamera = outgoing;
        if (outgoing && outgoing != GetCineCamera(_status)) outgoing.Object.Active = false;
    }

    public readonly record struct CameraTransition(CameraStatus fromCamera, CameraStatus toCamera)
    {
        public override string ToString() => $"{fromCamera} >> {toCamera}";
    }
}
