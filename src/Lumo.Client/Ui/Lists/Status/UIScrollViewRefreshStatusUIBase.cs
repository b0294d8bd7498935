namespace Lumo;

/// <summary>What a list shows above its first cell during a pull and a refresh.</summary>
public abstract class UIScrollViewRefreshStatusUIBase : Component
{
    /// <summary>Its length along the list.</summary>
    public abstract int GetSize();

    public abstract void OnStartDrag();

    public abstract void OnShouldRelease();

    public abstract void OnLoading();

    /// <summary>For owners; the list never calls it.</summary>
    public abstract void OnLoadFinished();

    public abstract void OnLoadError();
}
