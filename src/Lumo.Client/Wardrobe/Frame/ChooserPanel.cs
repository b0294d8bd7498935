namespace Lumo.App.Panel;

/// <summary>An editor whose menu is a list of pictures to choose from.</summary>
public abstract class ChooserPanel : EditorPanel
{
    /// <summary>For the rows of its list.</summary>
    protected WebTextureLoader Pictures { get; } = new(30);

    public override void OnUnload() => Pictures.CleanCache();

    protected override void OnDestroyed() => Pictures.CleanCache();
}
