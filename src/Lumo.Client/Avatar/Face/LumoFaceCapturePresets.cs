namespace Lumo.Character;

/// <summary>
/// Gives the face driver beside it the expression table that fits the tracker whose samples drive it.
/// </summary>
public class LumoFaceCapturePresets : Component
{
    public Preset? cameraPreset, arkitPreset;

    /// <summary>The one made last; none once any of them is destroyed.</summary>
    public static LumoFaceCapturePresets? Instance { get; private set; }

    /// <summary>What the other players are told of this device's tracker.</summary>
    public FaceCatchDriverType FaceCatchDriverType => FaceCatchDriverType.DEFAULT;

    Preset? Applied { get; set; }

    public void LoadLocalFaceDriver()
    {
        DebugTool.D("Android Expressions Preset", this, DebugTool.Type.DullGreen);
        DebugTool.D(Apply(cameraPreset), this, DebugTool.Type.DullGreen);
    }

    public void LoadRemoteFaceDriver(FaceCatchDriverType type)
    {
        DebugTool.D($"Remote Expressions Preset: {type}", this);
        DebugTool.D(Apply(type == FaceCatchDriverType.ARKIT ? arkitPreset : cameraPreset), this);
    }

    protected override void OnCreated() => Instance = this;

    // A player's tracker may be announced before the head is first shown.
    protected override void OnStarted()
    {
        if (Applied == null) LoadLocalFaceDriver();
    }

    protected override void OnDestroyed() => Instance = null;

    /// <summary>Answers the line for the log.</summary>
    string Apply(Preset? preset)
    {
        var driver = Get<FaceDriver>();
        if (driver == null || preset is not { expressions.Count: > 0 })
            return "Preset Applied Failed, Fallback to default";

        driver.expressions = preset.expressions.ConvertAll(expression => expression.Twin());
        driver.Reset();
        Applied = preset;
        return "Preset Applied Successfully";
    }

    public class Preset
    {
        public List<FaceDriver.Expression> expressions = [];
    }
}
