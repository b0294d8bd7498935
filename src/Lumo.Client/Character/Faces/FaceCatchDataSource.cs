namespace Lumo.Character;

/// <summary>
/// The way of every face sample to an avatar's face: live, live and recorded with the steps since the shoot began, or
/// from that recording. Without a head nothing happens.
/// </summary>
public class FaceCatchDataSource : Component
{
    /// <summary>The camera that a selfie hangs onto the own avatar; it ends with the capture.</summary>
    public const string SelfieRig = "Selfie(Clone)";

    readonly List<FaceDetection.BlendShapeData> _replay = [];
    FaceDriver? _faceDriver;
    float[] _expressions = [];
    int _frameIndex, _produceDataTime;

    public FaceDetection? FaceDetection { get; private set; }

    public FaceCatchState M_FaceCatchState
    {
        get;
        set
        {
            if (!SetUp()) return;
            switch (value)
            {
                case FaceCatchState.none:
                    FaceDetection!.SetFaceData(null, false);
                    FaceDetection.StopHeadIK();
                    Destroy(Node.Find(SelfieRig).OrNull()?.Object);
                    break;
                case FaceCatchState.usually:
                    FaceDetection!.StartHeadIK();
                    Rewind(forget: true);
                    break;
                case FaceCatchState.produce:
                    Rewind(forget: true);
                    break;
                case FaceCatchState.preview:
                    Rewind(forget: false);
                    break;
            }

            field = value;
        }
    }

    /// <summary>Looks for the head anew.</summary>
    public void Reset()
    {
        (FaceDetection, _faceDriver) = (null, null);
        SetUp();
    }

    public void InitFaceDriver()
    {
        if (SetUp()) _faceDriver!.Init();
    }

    /// <summary>A local sample is processed in place, so that it can be sent on.</summary>
    public void SetFaceData(FaceDetection.BlendShapeData faceD, bool isDrivenByRemote)
    {
        if (!SetUp()) return;
        if (M_FaceCatchState == FaceCatchState.preview) SetBlendShape();
        if (M_FaceCatchState is not (FaceCatchState.usually or FaceCatchState.produce)) return;

        faceD.time = _produceDataTime;
        if (faceD.data?.Length > _expressions.Length) faceD.data = faceD.data[.._expressions.Length];
        FaceDetection!.SetFaceData(faceD, isDrivenByRemote);
        if (M_FaceCatchState == FaceCatchState.produce) _replay.Add(faceD.GetCopy());
    }

    /// <summary>The eyes no longer follow the camera while nothing else moves them, or do so again.</summary>
    public void StopWatching(bool stop = true)
    {
        if (!SetUp()) return;
        _faceDriver!.Reset();
        _faceDriver.enableWatch = !stop;
    }

    protected override void OnStep()
    {
        if (M_FaceCatchState == FaceCatchState.preview) SetBlendShape();
        if (M_FaceCatchState is FaceCatchState.produce or FaceCatchState.preview) _produceDataTime++;
    }

    /// <summary>A head comes later than its avatar, and goes with a change of the body.</summary>
    bool SetUp()
    {
        if (FaceDetection && _faceDriver) return true;
        FaceDetection = InChildren<FaceDetection>(inactive: true);
        _faceDriver = InChildren<FaceDriver>(inactive: true);
        if (!FaceDetection || !_faceDriver) return false;
        _expressions = new float[_faceDriver.expressions.Count];
        return true;
    }

    void Rewind(bool forget)
    {
        (_frameIndex, _produceDataTime) = (0, 0);
        if (forget) _replay.Clear();
    }

    /// <summary>
    /// One step of the replay: the newest sample that is due. Between two of them the head is already on its way to the
    /// next; after the last one the face stays as it is.
    /// </summary>
    void SetBlendShape()
    {
        if (_frameIndex >= _replay.Count || !SetUp()) return;
        var sample = _replay[_frameIndex];
        if (sample.time <= _produceDataTime)
        {
            while (_frameIndex + 1 < _replay.Count && _replay[_frameIndex + 1].time <= _produceDataTime) _frameIndex++;
            sample = _replay[_frameIndex++];
            var weights = sample.data ?? [];
            weights.AsSpan(0, Math.Min(weights.Length, _expressions.Length)).CopyTo(_expressions);
        }

        FaceDetection!.SetFaceData(new() { data = _expressions, neckData = sample.neckData }, isDrivenByRemote: true);
    }
}
