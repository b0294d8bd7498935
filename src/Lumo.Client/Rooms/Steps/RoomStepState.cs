using Lumo.App.Panel;

namespace Lumo.App;

/// <summary>One step of a room, with its ways on and back. It is called like its panel.</summary>
/// <param name="name">The panel's name.</param>
/// <param name="canBack">Whether the user may go back from here.</param>
public class RoomStepState(string name, bool canBack = true)
{
    readonly OrderedDictionary<string, Way> _nextStateName = [];
    readonly OrderedDictionary<string, List<BindCondition>> _lastStateName = [];
    object? _nextData;

    public string StatesName => name;

    public bool CanBack { get; set; } = canBack;

    /// <summary>The first way whose condition holds, else the first one; empty at the last step.</summary>
    public string NextStatesName
    {
        get
        {
            foreach (var (next, way) in _nextStateName)
            {
                way.Taken.conditionOK = way.Condition?.Invoke() != false;
                if (way.Taken.conditionOK) return next;
            }

            return _nextStateName.Keys.FirstOrDefault() ?? "";
        }
    }

    /// <summary>Where the user came from, else the first way back. Setting it leaves no other.</summary>
    public string LastStatesName
    {
        get => _lastStateName.FirstOrDefault(way => way.Value.Exists(taken => taken.conditionOK)).Key
            ?? _lastStateName.Keys.FirstOrDefault() ?? "";
        set
        {
            _lastStateName.Clear();
            _lastStateName[value] = [];
        }
    }

    static UIPanelManager Panels => UIPanelManager.Instance;

    /// <summary>A second way to the same step is ignored.</summary>
    public void AddNextState(string next, BindCondition taken, Func<bool>? condition) =>
        _nextStateName.TryAdd(next, new(taken, condition));

    public void AddLastState(string last, BindCondition taken)
    {
        if (!_lastStateName.TryGetValue(last, out var ways)) _lastStateName[last] = ways = [];
        ways.Add(taken);
    }

    /// <summary>What the panel of the next step is opened with.</summary>
    public void SetNextData(object? data) => _nextData = data;

    /// <returns>The step that was opened; empty when its panel could not be.</returns>
    public string ToNextStep()
    {
        var next = NextStatesName;
        if (next == UIPanelManager.mainPanel) RoomManager.Instance.rootRoom = null;
        return Panels.PushPanel(next, _nextData) ? next : "";
    }

    /// <returns>The step that was returned to; empty where the user cannot go back.</returns>
    public string ToLastStep()
    {
        if (!CanBack) return "";
        var last = LastStatesName;
        if (last == UIPanelManager.mainPanel) RoomManager.Instance.rootRoom = null;
        Panels.RemovePanelsTo(last, true);
        Panels.PopPanel();
        return last;
    }

    /// <param name="Taken">Shared with the step that it leads to.</param>
    /// <param name="Condition">None always holds.</param>
    sealed record Way(BindCondition Taken, Func<bool>? Condition);
}
