namespace Lumo.App.Panel;

/// <summary>A picture, a message and a retry button, shown and hidden together.</summary>
public abstract class ErrorView : Component
{
    public Button retryButton;
    public Image errorImage;
    public TextGraphic errorInfoText;

    /// <summary>Optional: holds the three with their decoration.</summary>
    public SceneObject? errorContents;

    /// <summary>Optional: turns in their place while something is loading.</summary>
    public SceneObject? retrySpinner;

    protected void ShowContents(bool shown)
    {
        retryButton.Object.Active = errorImage.Object.Active = errorInfoText.Object.Active = shown;
        if (errorContents) errorContents.Active = shown;
        if (retrySpinner) retrySpinner.Active = !shown;
    }
}
