namespace Lumo.Character;

/// <summary>
/// Eases an avatar's expressions and head towards the latest face sample. It sits on the head part, whose grandparent
/// is the bone that it turns.
/// </summary>
public class FaceDetection : Component
{
    const float MostRoll = 55;

    /// <summary>The share of the way to a sample that a frame goes: by its length, within these bounds.</summary>
    const float SharePerSecond = 30, LeastShare = 0.4f, MostShare = 0.8f;

    /// <summary>A tracker sees a face from below, so samples lean back by this much.</summary>
    static readonly Quaternion Nod = Maths.FromAngles(new Vector3(10, 0, 0));

    /// <summary>Switched by the cameras. They act on local samples only.</summary>
    public bool mirrorHeadRotation, mirrorExpression, selfieExpression;

    Node? _neck, _rawGyro;
    float[] _headData = [], _faceExpressionsCache = [];
    Quaternion? _neckData, _headExpressionsCache;
    Quaternion _lastGyro = Quaternion.Identity;
    bool _isIKStarted;

    public bool usingFaceCatch { get; private set; }

    FaceDriver? Driver => field = field.OrNull() ?? Get<FaceDriver>();

    /// <summary>
    /// Takes the next sample; none ends the capture. A local one is processed in place, so that the caller can record
    /// and send it. A remote one was processed by its sender.
    /// </summary>
    public void SetFaceData(BlendShapeData? sample, bool isDrivenByRemote)
    {
        _neck = _neck.OrNull() ?? Node.Parent.OrNull()?.Parent;
        if (_neck == null || Driver == null) return;

        if (sample == null) EndCapture(Driver, _neck);
        else if (isDrivenByRemote || Digest(sample)) Follow(Driver, sample);
    }

    public void StartHeadIK()
    {
        if (_isIKStarted) return;
        _isIKStarted = true;
        Get<HeadDriver>().OrNull()?.StartCCDIK();
        Get<HeadDriver>().OrNull()?.StartLookAtIK();
    }

    public void StopHeadIK()
    {
        _isIKStarted = false;
        Get<HeadDriver>().OrNull()?.StopCCDIK();
        Get<HeadDriver>().OrNull()?.StopLookAtIK();
    }

    public float[] DigestExpression(float[] data) => [.. data.Select((_, slot) => PostProcessExpression(data, slot))];

    public float PostProcessExpression(float[] data, int slot) => data[SourceSlot(slot)];

    /// <summary>From the tracker's rotation to the head's; both as x, y, z, w.</summary>
    public float[] DigestNeckRotation(float[] tracked)
    {
        var turn = PostProcessRotation(new Quaternion(-tracked[0], -tracked[1], tracked[2], tracked[3]));
        turn = OwnFaceCapture.ForSelfie ? GyroQuaternion() * turn : LimitRoll(turn);
        return [turn.X, turn.Y, turn.Z, turn.W];
    }

    public Quaternion PostProcessRotation(Quaternion turn) =>
        mirrorHeadRotation ? turn with { X = -turn.X, W = -turn.W } : turn;

    /// <summary>Makes up for the tilt of a device that is held for a selfie. It stays while no face is seen.</summary>
    public Quaternion GyroQuaternion()
    {
        if (!Faces.Source.Tracking) return _lastGyro;
        _rawGyro = _rawGyro.OrNull() ?? SceneObject.Find("rawGyro").OrNull()?.Node;
        if (_rawGyro == null) return _lastGyro;

        return _lastGyro = mirrorHeadRotation
            ? Quaternion.Identity
            : Quaternion.Conjugate(Nod) * Maths.FromAngles(_rawGyro.Angles with { Y = 0 });
    }

    protected override void OnLate()
    {
        if (_neck == null || Driver == null) return;
        if (usingFaceCatch)
        {
            Sensors.GyroOn = true;
            var share = Math.Clamp(Clock.SmoothDelta * SharePerSecond, LeastShare, MostShare);
            EaseExpressions(Driver.expressions, share);
            if (Nod * _neckData is { } goal)
                _neck.LocalRotation = Quaternion.Slerp(_headExpressionsCache ?? goal, goal, share);
        }

        _headExpressionsCache = _neck.LocalRotation;
    }

    static Quaternion LimitRoll(Quaternion turn)
    {
        var angles = Maths.ToAngles(turn);
        return angles.Z switch
        {
            > MostRoll and < 180 => Maths.FromAngles(angles with { Z = MostRoll }),
            > 180 and < 360 - MostRoll => Maths.FromAngles(angles with { Z = 360 - MostRoll }),
            _ => turn,
        };
    }

    int SourceSlot(int slot)
    {
        var table = selfieExpression ? LumoFaceCaptureUtils.selfieFace : LumoFaceCaptureUtils.mirrorFace;
        return mirrorExpression && slot < table.Count ? table[slot] : slot;
    }

    /// <summary>False for a sample that is too short to be mirrored.</summary>
    bool Digest(BlendShapeData sample)
    {
        if (sample.data is { } data)
        {
            if (Enumerable.Range(0, data.Length).Any(slot => SourceSlot(slot) >= data.Length)) return false;
            sample.data = DigestExpression(data);
        }

        if (sample.neckData is { Length: 4 }) sample.neckData = DigestNeckRotation(sample.neckData);
        return true;
    }

    // Samples come from other players too, and one number that is none would stay in the easing for good.
    void Follow(FaceDriver driver, BlendShapeData sample)
    {
        driver.enableWatch = driver.enableBlink = false;
        usingFaceCatch = true;
        if (sample.data is { } data && Array.TrueForAll(data, float.IsFinite)) _headData = data;
        if (sample.neckData is not [var x, var y, var z, var w]) return;
        var turn = new Quaternion(x, y, z, w);
        if (float.IsNormal(turn.LengthSquared())) _neckData = Quaternion.Normalize(turn);
    }

    void EndCapture(FaceDriver driver, Node head)
    {
        driver.enableWatch = !IsInWorld;
        driver.enableBlink = true;
        driver.Relax(FaceDriver.Eyelids);
        head.LocalRotation = Quaternion.Identity;
        usingFaceCatch = false;
        Array.Clear(_faceExpressionsCache);
    }

    /// <summary>World mode is what switches the near hiding on and off.</summary>
    bool IsInWorld => InParents<CharacterAssetController>(inactive: true).OrNull()?.nearDisable == true;

    void EaseExpressions(List<FaceDriver.Expression> expressions, float share)
    {
        if (_faceExpressionsCache.Length != expressions.Count) _faceExpressionsCache = new float[expressions.Count];
        if (_headData.Length > expressions.Count)
        {
            EngineLog.Error("A face sample has more values than the face has expressions.", this);
            _headData = _headData[..expressions.Count];
        }

        for (var i = 0; i < _headData.Length; i++)
            expressions[i].value = _faceExpressionsCache[i] = Maths.Lerp(_faceExpressionsCache[i], _headData[i], share);
    }

    /// <summary>One sample of a face, as it is captured, recorded and sent.</summary>
    public class BlendShapeData
    {
        public float time;

        /// <summary>Slot i is for entry i of the face driver's table.</summary>
        public float[]? data;

        /// <summary>The head's rotation: x, y, z, w.</summary>
        public float[]? neckData;

        public BlendShapeData GetCopy() =>
            new() { time = time, data = data?.ToArray(), neckData = neckData?.ToArray() };
    }
}
