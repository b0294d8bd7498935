namespace Lumo;

public delegate void PhotoCallback(PhotoCell slot);

/// <summary>A place for one picture of a form. The form decides what happens to it.</summary>
public class PhotoCell : Component
{
    public RawImage rawImage;
    public Button? add, closeButton;

    /// <summary>The file that was chosen.</summary>
    public string path = "";

    public PhotoCallback? addPhotoCallback, removePhotoCallback;

    public enum photoState { haveImage, noImage }

    public photoState State { get; set; } = photoState.noImage;

    public void Show(string file, Texture picture)
    {
        (path, State, rawImage.Texture) = (file, photoState.haveImage, picture);
        rawImage.Object.Active = true;
        if (closeButton) closeButton.Object.Active = true;
        if (add) add.Object.Active = false;
    }

    protected override void OnCreated()
    {
        if (add) add.Clicked.Add(() => addPhotoCallback?.Invoke(this));
        if (closeButton) closeButton.Clicked.Add(() => removePhotoCallback?.Invoke(this));
    }

    protected override void OnDestroyed() => Destroy(rawImage.Texture);
}
