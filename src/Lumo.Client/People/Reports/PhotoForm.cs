using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo.App;

/// <summary>A form with a text and up to three pictures.</summary>
public abstract class PhotoForm : WritingPanel
{
    const int MostPhotos = 3, PreviewSide = 512;
    const string Video = ".mp4";

    public Label titltText;
    public TextInput opinionInput, contactInput;
    public Button sendOpinionButton, exitButton;
    public PhotoCell photo;
    public Node photoGroup;

    public List<PhotoCell> photos { get; } = [];

    /// <summary>Where the pictures are stored, and how their names begin.</summary>
    protected abstract (string Folder, string Prefix) Place { get; }

    protected override bool HasWords =>
        !string.IsNullOrWhiteSpace(opinionInput.Text) || photos.Exists(slot => slot.path != "");

    protected abstract string VideoRefusal { get; }

    public override void OnEnter() => WriteIn(opinionInput).Forget();

    public async Task AddPhoto(PhotoCell slot)
    {
        var file = await Device.PickFile("Select a PNG image", ["png", "jpg", "jpeg", "mp4"]);
        if (file == null) Say("Common/noFileDialog");
        if (string.IsNullOrEmpty(file) || !slot) return;
        if (Path.GetExtension(file).Equals(Video, StringComparison.OrdinalIgnoreCase))
        {
            Say(VideoRefusal);
            return;
        }

        var picture = await Read(file);
        if (!slot) EngineObject.Destroy(picture);
        else if (picture) slot.Show(file, picture);
        else Say("Common/pictureMissing");
        OfferSlot();
    }

    public void RemovePhoto(PhotoCell slot)
    {
        if (photos.Count > 1)
        {
            photos.Remove(slot);
            Destroy(slot.Object);
        }

        OfferSlot();
    }

    protected void Begin(string title)
    {
        titltText.Text = title;
        exitButton.Clicked.Add(Close);
        sendOpinionButton.Clicked.Add(UpLoadData);
        OfferSlot();
    }

    /// <summary>Sends the form and leaves it. When that fails it stays as it is, for another try.</summary>
    protected abstract Task UpLoadData();

    /// <summary>The public addresses of the pictures, joined by commas; none when the upload failed.</summary>
    protected async Task<string?> StorePhotos()
    {
        var (folder, prefix) = Place;
        var chosen = photos.Where(slot => slot.path != "");
        var now = DateTimeOffset.UtcNow.ToUnixTimeMilliseconds();
        var pictures = chosen.Select((slot, i) => PictureUpload.Picture(
            folder, slot.path, $"{prefix}{now}{i}-{DataManager.Instance.userInfo?.id}.jpg")).ToArray();
        if (pictures.Length == 0) return "";
        return await PictureUpload.Store(pictures) is { } addresses ? string.Join(',', addresses) : null;
    }

    static async Task<Texture?> Read(string file)
    {
        try
        {
            return Texture.Decode(await File.ReadAllBytesAsync(file), PreviewSide);
        }
        catch (Exception e) when (SafeFile.IsFileError(e))
        {
            EngineLog.Warn($"The picture cannot be read: {e.Message}");
            return null;
        }
    }

    /// <summary>An empty slot at the end, unless the form is full.</summary>
    void OfferSlot()
    {
        if (photos.Count >= MostPhotos || photos is [.., { State: PhotoCell.photoState.noImage }]) return;
        var slot = Copy(photo, photoGroup);
        slot.addPhotoCallback = chosen => AddPhoto(chosen).Forget();
        slot.removePhotoCallback = RemovePhoto;
        photos.Add(slot);
    }
}
