namespace Lumo;

/// <summary>A group that glides between a folded and a spread spacing.</summary>
public abstract class AutoSpreadFold : Component
{
    public float foldSpace, spreadSpace, animationTime;

    protected float currentSpace;

    Tween? _tween;

    public bool isAnimation => _tween is { Active: true };

    public abstract void Fold();

    public abstract void Spread();

    /// <summary>Gives the group <see cref="currentSpace"/>.</summary>
    public abstract void UpdateSpace();

    public void DoAnimation()
    {
        if (isAnimation) UpdateSpace();
    }

    protected void Glide(float from, float to)
    {
        _tween?.Kill();
        currentSpace = from;
        _tween =
            Tween.To(() => currentSpace, space => currentSpace = space, to, animationTime, this).OnDone(UpdateSpace);
    }

    protected override void OnStep() => DoAnimation();
}
