namespace Lumo.Character;

/// <summary>
/// Turns the slider values of one body or head into local values of its bones. A slider moves source variables through
/// keyframe tables; <see cref="ApplyChange"/> writes the bones from them, once however many sliders moved.
/// </summary>
public abstract class ShapeParametersBase
{
    /// <summary>The flag of <see cref="ApplyChange"/> that selects every bone.</summary>
    public const int AllGroups = 7;

    /// <summary>By the index of the name in the set's list of variables.</summary>
    protected readonly CustomVarInfo[] sourceVars;

    /// <summary>By the index of the name in the set's list of bones; none where the model lacks the bone.</summary>
    protected readonly CustomBoneInfo?[] targetBones;

    readonly CustomVarData _customVarDataSource = new();
    readonly Vector3[] _sampled = new Vector3[3];
    readonly NameList _variables, _bones;
    readonly string _tablePrefix, _tableEnding;

    /// <summary>The tables are the assets prefix + "vardata", "varmapping" or "varlimit" + ending.</summary>
    private protected ShapeParametersBase(NameList variables, NameList bones, string tablePrefix, string tableEnding)
    {
        (_variables, _bones, _tablePrefix, _tableEnding) = (variables, bones, tablePrefix, tableEnding);
        sourceVars = CustomVarInfo.Many(variables.Count);
        targetBones = new CustomBoneInfo?[bones.Count];
    }

    /// <summary>Until this is true, changes are dropped and nothing is applied.</summary>
    public bool loaded { get; private set; }

    public CustomVarData GetCustomVarData() => _customVarDataSource;

    /// <summary>Reads the tables and binds the bones at and below the root.</summary>
    public async Task Init(Node? boneRoot)
    {
        if (boneRoot == null) return;

        loaded = false;
        await _customVarDataSource.LoadDataFromAssetManager(Table("vardata"), Table("varmapping"), Table("varlimit"));
        if (!_customVarDataSource.loaded)
        {
            EngineLog.Error("CustomVarData load failed");
            return;
        }

        Bind(boneRoot, withRestPose: true);
        loaded = true;

        string Table(string kind) => _tablePrefix + kind + _tableEnding;
    }

    /// <summary>Binds anew. The bones may be shaped by now, so their pose is not taken for the rest pose.</summary>
    public void RefreshBones(Node boneRoot) => Bind(boneRoot, withRestPose: false);

    /// <summary>Moves the source variables of one slider; no bone is touched.</summary>
    public void ChangeParameter(int controlIndex, float value)
    {
        if (!loaded || !_customVarDataSource.loaded) return;
        if (_customVarDataSource.GetMappingForControlIndex(controlIndex) is not { } mappings)
        {
            ChangeUnmapped(controlIndex, value);
            return;
        }

        foreach (var mapping in mappings)
        {
            (_sampled[0], _sampled[1], _sampled[2]) = (Vector3.Zero, Vector3.Zero, Vector3.One);
            _customVarDataSource.ApplyRateForDataValue(mapping.controlIndex, mapping.varName, value, _sampled);
            if (_variables.IndexOf(mapping.varName) is not { } index) continue;
            if (mapping.usage == null) return;

            var variable = sourceVars[index];
            for (var axis = 0; axis < 3; axis++)
            {
                if (mapping.Uses(axis)) variable.position[axis] = _sampled[0][axis];
                if (mapping.Uses(3 + axis)) variable.rotation[axis] = _sampled[1][axis];
                if (mapping.Uses(6 + axis)) variable.scale[axis] = _sampled[2][axis];
            }
        }
    }

    /// <summary>Writes the source variables into the bones. The bits of the flag select groups of bones.</summary>
    public abstract void ApplyChange(int flag);

    public void ApplyLimitToParameters(CharacterCustomizeParameter[]? parameters) =>
        _customVarDataSource.ApplyLimitToParameter(parameters);

    /// <summary>What the set writes in every frame, whether or not a slider moved.</summary>
    public virtual void OnLateUpdate()
    {
    }

    protected virtual void Bind(Node root, bool withRestPose) => _bones.Bind(root, targetBones, withRestPose);

    protected virtual void ChangeUnmapped(int controlIndex, float value)
    {
    }

    public class CustomVarInfo
    {
        public Vector3 position;

        /// <summary>In degrees.</summary>
        public Vector3 rotation;

        public Vector3 scale = Vector3.One;

        internal static CustomVarInfo[] Many(int count) =>
            [.. Enumerable.Range(0, count).Select(_ => new CustomVarInfo())];
    }

    /// <summary>
    /// A bound bone and its rest pose. The writers hand the record back, so that a rule reads as one line.
    /// </summary>
    public class CustomBoneInfo(Node bone)
    {
        public readonly Node bone = bone;
        public Vector3 initialPos;
        public Quaternion initialRot;
        public Vector3 initialScale = Vector3.One;

        /// <summary>Axes that are left out keep their value.</summary>
        internal CustomBoneInfo Move(float? x = null, float? y = null, float? z = null)
        {
            bone.LocalPosition = With(bone.LocalPosition, x, y, z);
            return this;
        }

        internal CustomBoneInfo Move(Vector3 position) => Move(position.X, position.Y, position.Z);

        /// <summary>Replaces the whole rotation.</summary>
        internal CustomBoneInfo Turn(float x = 0, float y = 0, float z = 0)
        {
            bone.LocalAngles = new Vector3(x, y, z);
            return this;
        }

        /// <summary>Replaces the whole scale.</summary>
        internal void Scale(float x = 1, float y = 1, float z = 1) => Scale(new Vector3(x, y, z));

        internal void Scale(Vector3 scale) => bone.LocalScale = scale;

        /// <summary>Scales the axes that are named; the others keep their value.</summary>
        internal void Stretch(float? x = null, float? y = null) => bone.LocalScale = With(bone.LocalScale, x, y, null);

        static Vector3 With(Vector3 old, float? x, float? y, float? z) => new(x ?? old.X, y ?? old.Y, z ?? old.Z);
    }
}
