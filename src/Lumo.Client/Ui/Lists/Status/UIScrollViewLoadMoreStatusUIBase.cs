namespace Lumo;

/// <summary>What a list shows after its last cell.</summary>
public abstract class UIScrollViewLoadMoreStatusUIBase : Component
{
    /// <summary>Its length along the list.</summary>
    public abstract int GetSize();

    public abstract void OnLoading();

    public abstract void OnLoadError();

    public abstract void OnReachedBottom();
}
