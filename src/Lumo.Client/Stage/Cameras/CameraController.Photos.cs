using Lumo.App;
using Lumo.App.Data;
using Lumo.Character;

namespace Lumo;

public partial class CameraController
{
    const int AloneLayer = 30;

    /// <summary>
    /// For so long a picture of the stage waits until nobody blinks, and once more for the own avatar alone: of a crowd one
    /// always does, and who keeps the eyes shut before the camera may want it so.
    /// </summary>
    const float BlinkSeconds = 0.5f;

    /// <summary>The screen, whose shape a <see cref="PhotoType.Whole"/> photo has.</summary>
    public RectNode canvas;

    /// <summary>While it is set, photos are refused.</summary>
    public bool isPhoto;

    public int quality = 100;

    /// <summary>The picture that photos are cut from, in pixels; two to three.</summary>
    public int ww = 1080, hh = 1620;

    /// <summary>
    /// The caller destroys the texture. The path stays empty when the file could not be written. None when the photo
    /// is one of the own avatar, and there is none.
    /// </summary>
    /// <param name="type">The framing.</param>
    /// <param name="save">Also as a file in the data folder.</param>
    /// <param name="subPath">A folder in it.</param>
    public async Task<PhotoData?> TakePhoto(PhotoType type, bool save, string subPath = "")
    {
        if (isPhoto) return new() { code = "1" };

        // Pictures in frames that follow each other would count as a film, and be drawn less finely.
        await Wait.FrameEnd();
        await Wait.FrameEnd();
        await EyesOpen(type is PhotoType.Whole or PhotoType.WholeRender);
        if (Shoot(type).OrNull() is not { } texture) return null;

        var photo = new PhotoData { code = "200", texture = texture };
        if (save) await Save(photo, type, subPath);
        return photo;
    }

    /// <summary>
    /// Saves the picture that the film in preparation shows. It is drawn for the screen already, and a photo would hold
    /// up the countdown. None when the preparation has ended.
    /// </summary>
    public async Task<PhotoData?> TakeCover(string subPath)
    {
        await Wait.FrameEnd();
        await EyesOpen();

        // By the next frame the driver has finished it.
        await Wait.Frame();
        if (RecordingSetup.Instance.ReadPicture().OrNull() is not { } texture) return null;
        var photo = new PhotoData { code = "200", texture = texture };
        await Save(photo, PhotoType.WholeRender, subPath);
        return photo;
    }

    /// <summary>
    /// On the stage the user has chosen where the avatar looks, and a motion may hold its gaze. A motion that is to rest for
    /// the photo must still go on, or it would keep a blink.
    /// </summary>
    public static async Task EyesOpen(bool ofStage = true)
    {
        var own = CharacterManager.Instance.GetController().OrNull()?.InChildren<FaceDriver>();
        var all = CharacterManager.Instance.GetControllers().ConvertAll(static avatar => avatar.InChildren<FaceDriver>());
        var began = Clock.Real;
        while (ofStage ? SomebodyBlinks(Clock.Real - began) : own && own.Running && (own.IsBlinking || own.IsGlancing))
            await Wait.FrameEnd();

        bool SomebodyBlinks(double waited) =>
            waited < BlinkSeconds ? all.Exists(Blinks) : waited < 2 * BlinkSeconds && Blinks(own);

        static bool Blinks(FaceDriver? face) => face && face.Running && face.IsBlinking;
    }

    static string FileName(PhotoType type) =>
        $"lumo-{(type is PhotoType.Whole or PhotoType.WholeRender ? "stream" : "user")}-image-{type}"
        + $"-{DataManager.Instance.userInfo?.id}-{DateTimeOffset.UtcNow.ToUnixTimeMilliseconds()}"
        + $"-{Random.Shared.Next(10_000_001):X8}{(type == PhotoType.ClothesSuit ? ".png" : ".jpg")}";

    async Task Save(PhotoData photo, PhotoType type, string subPath)
    {
        var path = Path.Combine(Folders.Data, subPath, FileName(type));
        try
        {
            photo.size = await Wait.OnWorker(() =>
            {
                var file = type == PhotoType.ClothesSuit ? photo.texture!.ToPng() : photo.texture!.ToJpeg(quality);
                SafeFile.Write(path, file, durable: false);
                return file.Length;
            });
            photo.path = path;
        }
        catch (Exception e) when (SafeFile.IsFileError(e))
        {
            EngineLog.Warn($"The photo was not saved. {e.Message}");
        }
    }

    /// <summary>Within one call, so that the screen never shows the camera out of its place.</summary>
    Texture? Shoot(PhotoType type)
    {
        var avatar = CharacterManager.Instance.GetController().OrNull();
        var isOfStage = type is PhotoType.Whole or PhotoType.WholeRender;
        if (!isOfStage && !(avatar && avatar.HeadTopPoint && avatar.assetController!.GetHeadObject())) return null;

        var height = Math.Min(hh, Texture.MaxSize);
        var width = ww * height / hh;
        var crop = PhotoCrop.Of(type, width, height, canvas.Area.Size);
        var isPortrait = type is PhotoType.Head or PhotoType.Half;

        // The camera for a figure looks at the middle, and draws no more than the photo keeps.
        if (!isOfStage && !isPortrait) (width, height, crop) = (crop.Width, crop.Height, crop with { X = 0, Y = 0 });
        var picture = RenderTexture.Temporary(width, height, TextureForm.Color8);
        try
        {
            if (isOfStage) RenderStage(picture);
            else if (isPortrait) RenderPortrait(picture, avatar!, type, crop);
            else RenderFigure(picture, avatar!, type);
            return picture.Read(crop.X, crop.Y, crop.Width, crop.Height);
        }
        finally
        {
            picture.Release();
        }
    }

    void RenderStage(RenderTexture picture) => RecordingSetup.Instance.RenderWithStickers(M_Camera, picture);

    /// <summary>From straight in front, as far away as the camera is now, with a lens that fits the face.</summary>
    void RenderPortrait(RenderTexture picture, LumoCharaCon avatar, PhotoType type, PhotoCrop crop)
    {
        var (position, rotation, fov) = (Node.Position, Node.Rotation, M_Camera.Fov);
        try
        {
            var head = avatar.assetController!.GetHeadObject()!.Node.Position;
            var headHeight = avatar.HeadTopPoint!.Position.Y - head.Y;
            // In heights of the head: the side of the photo, and how far its middle lies above the head's bone.
            var (side, middle) = type == PhotoType.Head ? (1.66f, 0.46f) : (3.6f, -0.3f);
            var distance = Math.Max(Math.Abs(position.Z - head.Z), 1);
            var metresOfPixel = side * headHeight / crop.Height;
            var rise = middle * headHeight - (crop.Y + (crop.Height - picture.Height) / 2f) * metresOfPixel;
            Face(Node, avatar.Node, head + Vector3.UnitY * rise, distance);
            M_Camera.Fov = 2 * float.RadiansToDegrees(MathF.Atan(picture.Height * metresOfPixel / 2 / distance));
            RenderStage(picture);
        }
        finally
        {
            Node.Place(position, rotation);
            M_Camera.Fov = fov;
        }
    }

    /// <summary>The whole avatar alone: on white, or on nothing for the cover of an outfit.</summary>
    void RenderFigure(RenderTexture picture, LumoCharaCon avatar, PhotoType type)
    {
        const float Room = 0.7f;
        var camera = new SceneObject("PhotoCamera").Add<Camera>();
        List<Node> nodes = [];
        avatar.AllInChildren(nodes, inactive: true);
        var layers = nodes.ConvertAll(node => node.Object.Layer);
        try
        {
            nodes.ForEach(node => node.Object.Layer = AloneLayer);
            BackgroundChangeControl.Instance.SetStageActive(false);
            var top = avatar.HeadTopPoint!.Position;
            var height = top.Y - avatar.Node.Position.Y;
            var lens = MathF.Tan(float.DegreesToRadians(M_Camera.Fov) / 2);
            Face(camera.Node, avatar.Node, top - Vector3.UnitY * (height / 2), height * Room / lens);
            camera.Fov = M_Camera.Fov;
            (camera.Target, camera.Clear, camera.Layers) = (picture, ClearKind.Color, 1u << AloneLayer);
            camera.ClearColor = type == PhotoType.ClothesSuit ? default : Color.White;
            camera.Render();
        }
        finally
        {
            DestroyNow(camera.Object);
            for (var i = 0; i < nodes.Count; i++) nodes[i].Object.Layer = layers[i];
            BackgroundChangeControl.Instance.SetStageActive(true);
        }
    }

    static void Face(Node camera, Node avatar, Vector3 point, float distance) =>
        camera.Place(point + avatar.Forward * distance, Maths.FromAngles(avatar.Angles + Vector3.UnitY * 180));
}
