namespace Lumo.Character;

/// <summary>Lets one value, set by a clip or a scene, move several blend shapes, each over its own range.</summary>
[Order(20)]
public class FaceBlendshapeController : Component
{
    public FaceBlendshapeControlEntry[] blendshapeControls = [];

    readonly HashSet<string> _missing = [];

    protected override void OnLate()
    {
        foreach (var control in blendshapeControls)
        {
            foreach (var target in control.entries) Drive(target, control.value);
        }
    }

    void Drive(FaceBlendshapeControlTarget? target, float value)
    {
        if (target == null || target.skinnedMesh == null || string.IsNullOrEmpty(target.blendshapeName)) return;

        var shape = target.skinnedMesh.Mesh.OrNull()?.ShapeIndex(target.blendshapeName) ?? -1;
        if (shape >= 0) target.skinnedMesh.SetShape(shape, Maths.LerpFree(target.min, target.max, value));
        else if (_missing.Add(target.blendshapeName))
            EngineLog.Warn("blendshape name not found: " + target.blendshapeName, this);
    }

    public class FaceBlendshapeControlEntry
    {
        public string name = "";
        public FaceBlendshapeControlTarget?[] entries = [];

        /// <summary>Normally 0 to 1; not clamped.</summary>
        public float value;
    }

    public class FaceBlendshapeControlTarget
    {
        public SkinRenderer? skinnedMesh;
        public string blendshapeName = "";
        public float min, max = 100;
    }
}
