using Lumo.Character;

namespace Lumo.Interaction;

/// <summary>
/// Lays hands, feet and body of an avatar on a partner or a thing, when the events of its clips say so. On whatever can
/// be touched it holds the points for that.
/// </summary>
public class AnimationEventController : Component
{
    const int InstructionParts = 5;

    /// <summary>The events are obeyed.</summary>
    public bool isOpenIK;

    /// <summary>Everything was let go; nothing is obeyed until the next action clears it.</summary>
    public bool isBreakIK;

    /// <summary>The weights glide instead of jumping.</summary>
    public bool isOpenLerp;

    /// <summary>The points on the own object, by action and name.</summary>
    public StringIKInfoDictionary dicAllIKInfos = [];

    readonly Glide[] _glides = new Glide[Enum.GetValues<BodyPoint>().Length];

    LumoCharaCon? _avatar;

    BodySolver? Body => _avatar.OrNull()?.assetController.OrNull()?.GetGrounder().OrNull()?.Solver;

    /// <summary>Takes the points that an action needs on this object from the text that its clips bring.</summary>
    public void SetTargets(string json)
    {
        dicAllIKInfos = json == "" ? [] : JsonText.Read<StringIKInfoDictionary>(json) ?? [];
        List<Node> nodes = [];
        AllInChildren(nodes, inactive: true);
        foreach (var (name, info) in dicAllIKInfos.Values.SelectMany(action => action.dicOpenIKTargets))
            info.target = nodes.Find(node => node.Name == name).OrNull() ?? Make(name, info, nodes);
    }

    /// <summary>
    /// An event of a clip: kind of action; action; one of the nine points of a body; target; "in" or "out". The target
    /// lies on whom or what the avatar deals with.
    /// </summary>
    public void AnimationIKCallBack(string instruction)
    {
        var touched = _avatar.OrNull()?.interactionController.OrNull()?.Touched;
        if (touched) AnimationIKCallBack(touched, instruction);
    }

    public void AnimationIKCallBack(AnimationEventController touched, string instruction)
    {
        if (!isOpenIK || isBreakIK || Body.OrNull() is not { } body) return;
        if (instruction.Split(';') is not { Length: InstructionParts } parts) return;
        if (!Enum.TryParse(parts[2], out BodyPoint point) || !Enum.IsDefined(point)) return;
        if (!touched.dicAllIKInfos.TryGetValue(parts[1], out var action)) return;
        if (!action.dicOpenIKTargets.TryGetValue(parts[3], out var target)) return;

        var binds = parts[4] == "in";
        body[point].Target = target.target;
        if (isOpenLerp) _glides[(int)point].Begin(binds ? 1 : 0, binds ? target.smoothIn : target.smoothOut);
        else body[point].PositionWeight = binds ? 1 : 0;
    }

    /// <summary>Lets everything go, until another action begins.</summary>
    public void ClearBindData()
    {
        isBreakIK = true;
        ClearIKBinds();
    }

    public void ClearIKBinds() => SetAll(0);

    /// <summary>All points go to where code puts them.</summary>
    public void AddIKBinds() => SetAll(1);

    protected override void OnCreated() => _avatar = Get<LumoCharaCon>();

    protected override void OnFrame()
    {
        if (isBreakIK || !isOpenLerp || Body.OrNull() is not { } body) return;
        for (var i = 0; i < _glides.Length; i++) _glides[i].Step(body[(BodyPoint)i]);
    }

    static Node? Make(string name, IKTargetInfo info, List<Node> nodes)
    {
        if (nodes.Find(node => node.Name == info.parentName).OrNull() is not { } parent) return null;
        var made = new SceneObject(name, parent).Node;
        (made.LocalPosition, made.LocalAngles, made.LocalScale) =
            (info.targetPosition, info.targetRotation, info.targetScale);
        return made;
    }

    void SetAll(float weight)
    {
        Array.Clear(_glides);
        if (Body.OrNull() is not { } body) return;
        foreach (var point in Enum.GetValues<BodyPoint>())
            (body[point].Target, body[point].PositionWeight) = (null, weight);
    }

    struct Glide
    {
        const float Arrived = 0.001f;

        bool _runs;
        float _goal, _seconds, _speed;

        public void Begin(float goal, float seconds) => (_runs, _goal, _seconds) = (true, goal, seconds);

        public void Step(Effector effector)
        {
            if (!_runs) return;
            var weight = Maths.Damp(effector.PositionWeight, _goal, ref _speed, _seconds, Clock.Delta);
            _runs = Math.Abs(weight - _goal) > Arrived;
            effector.PositionWeight = _runs ? weight : _goal;
        }
    }
}
