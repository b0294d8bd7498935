namespace Lumo;

/// <summary>The way of a node, one key a frame, with the recording's own clock.</summary>
public class PathCapturer(Node recorded)
{
    readonly List<(float Time, Vector3 Position, Quaternion Rotation)> _keys = [];
    float m_Timer;

    public bool HasAnimation => _keys.Count > 0;

    public void ResetCapturer()
    {
        _keys.Clear();
        m_Timer = 0;
    }

    public void UpdatePathCurve()
    {
        _keys.Add((m_Timer, recorded.LocalPosition, recorded.LocalRotation));
        m_Timer += Clock.Delta;
    }

    /// <summary>Once a frame. Puts the node at that key if its time has come; the index goes round.</summary>
    public bool EvaluateAnimation(Node trans, int index)
    {
        if (!HasAnimation) return false;
        index %= _keys.Count;
        m_Timer = index == 0 ? 0 : m_Timer + Clock.Delta;
        var (time, position, rotation) = _keys[index];
        if (time > m_Timer) return false;
        trans.Place(position, rotation);
        return true;
    }
}
