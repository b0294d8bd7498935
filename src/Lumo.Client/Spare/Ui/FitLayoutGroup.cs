namespace Lumo;

/// <summary>
/// Gives one child the room that its siblings leave, before every drawing. Children added later do not count.
/// </summary>
public abstract class FitLayoutGroup : Component
{
    public RectNode? wantToFit;

    readonly List<RectNode> _childGroup = [];

    public virtual void Init() => FindChildren();

    public void FindChildren()
    {
        _childGroup.Clear();
        for (var i = 0; i < Node.Count; i++)
        {
            if (Node.Child(i) is RectNode child) _childGroup.Add(child);
        }
    }

    public virtual float GetStaticGroupWidth()
    {
        var width = 0f;
        foreach (var child in _childGroup)
        {
            if (child != null && child != wantToFit) width += child.Area.Width;
        }
        return width;
    }

    public abstract void AutoFit();

    public abstract void UpdateWidthOrHight();

    protected override void OnCreated()
    {
        Init();
        Ui.BeforeDraw += UpdateWidthOrHight;
    }

    protected override void OnDestroyed() => Ui.BeforeDraw -= UpdateWidthOrHight;
}
