namespace Lumo;

/// <summary>The way and the lens of a camera, one key a frame, with the recording's own clock.</summary>
public class PathCapturer(Camera recorded)
{
    readonly List<(float Time, Vector3 Position, Quaternion Rotation, float Fov)> _keys = [];
    float _timer;

    public bool HasAnimation => _keys.Count > 0;

    public void ResetCapturer()
    {
        _keys.Clear();
        _timer = 0;
    }

    public void UpdatePathCurve()
    {
        _keys.Add((_timer, recorded.Node.LocalPosition, recorded.Node.LocalRotation, recorded.Fov));
        _timer += Clock.Delta;
    }

    /// <summary>Once a frame. Puts the view at that key if its time has come; the index goes round.</summary>
    public bool EvaluateAnimation(VirtualCamera view, int index)
    {
        if (!HasAnimation) return false;
        index %= _keys.Count;
        _timer = index == 0 ? 0 : _timer + Clock.Delta;
        var (time, position, rotation, fov) = _keys[index];
        if (time > _timer) return false;
        view.Node.Place(position, rotation);
        view.Fov = fov;
        return true;
    }
}
