namespace Lumo.App.Login;

/// <summary>A figure on offer: its picture, the veil of one passed over, and the frame of the chosen one.</summary>
public class PreviewPlayerChange : Component
{
    public PreviewCardItem defaultImage, blurImage, selectedImage;

    public void SetState(AnimationStatus status)
    {
        defaultImage.TransitionToState(status);
        blurImage.TransitionToState(status);
        selectedImage.TransitionToState(status);
    }
}
