namespace Lumo;

/// <summary>The way and the lens of a camera, one key a frame, with the recording's own clock.</summary>
public class PathCapturer(Camera recorded)
{
    readonly List<(float Time, Vector3 Position, Quaternion Rotation, float Fov)> _keys = [];
    float m_Timer;

    public bool HasAnimation => _keys.Count > 0;

    public void ResetCapturer()
    {
        _keys.Clear();
        m_Timer = 0;
    }

    public void UpdatePathCurve()
    {
        _keys.Add((m_Timer, recorded.Node.LocalPosition, recorded.Node.LocalRotation, recorded.Fov));
        m_Timer += Clock.Delta;
    }

    /// <summary>Once a frame. Puts the view at that key if its time has come; the index goes round.</summary>
    public bool EvaluateAnimation(VirtualCamera view, int index)
    {
        if (!HasAnimation) return false;
        index %= _keys.Count;
        m_Timer = index == 0 ? 0 : m_Timer + Clock.Delta;
        var (time, position, rotation, fov) = _keys[index];
        if (time > m_Timer) return false;
        view.Node.Place(position, rotation);
        view.Fov = fov;
        return true;
    }
}
