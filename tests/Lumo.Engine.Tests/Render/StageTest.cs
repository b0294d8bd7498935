namespace Lumo.Engine.Tests.Render;

/// <summary>
/// A camera five metres before the origin that draws into a small texture, four metres high at the origin.
/// </summary>
public abstract class StageTest : EngineTest
{
    protected const int Side = 160;

    protected static readonly Color Red = new(1, 0, 0), Green = new(0, 1, 0), Blue = new(0, 0, 1);

    protected StageTest(Output output = Output.Offscreen) : base(options => options.Output = output)
    {
        Camera = new SceneObject("Camera").Add<Camera>();
        Camera.Node.Position = new Vector3(0, 0, -5);
        Camera.Fov = 2 * float.RadiansToDegrees(MathF.Atan(0.4f));
        (Camera.Clear, Camera.ClearColor, Camera.Target) = (ClearKind.Color, Blue, Target);
    }

    protected Camera Camera { get; }

    protected RenderTexture Target { get; } = new(Side, Side, TextureForm.Color8);

    /// <summary>Two metres wide about its origin, facing the camera.</summary>
    protected static Mesh Square() =>
        Mesh.Combine([(Shapes.Square, Matrix4x4.CreateTranslation(-0.5f, -0.5f, 0) * Matrix4x4.CreateScale(2))]);

    protected static Material Paint(Color color, string shader = "prop", string property = "_BaseColor")
    {
        var material = new Material(shader);
        material.SetColor(property, color);
        return material;
    }

    protected static MeshRenderer Show(Material material, Vector3 at = default, Mesh? mesh = null, Node? parent = null)
    {
        var renderer = new SceneObject("Shown", parent).Add<MeshRenderer>();
        (renderer.Mesh, renderer.SharedMaterials, renderer.Node.LocalPosition) =
            (mesh.OrNull() ?? Square(), [material], at);
        return renderer;
    }

    /// <summary>Two colours, side by side or one above the other.</summary>
    protected static Texture Halves(Color first, Color second, bool stacked = false) =>
        Picture(32, 32, (x, y) => (stacked ? y : x) < 16 ? first : second);

    protected static Texture Picture(int width, int height, Func<int, int, Color> color) =>
        Texture.FromPixels(width, height, [.. Enumerable.Range(0, width * height)
            .SelectMany(i => Convert.FromHexString(color(i % width, i / width).ToHex()))]);

    protected static void Near(Color expected, Color actual, float within = 0.03f) =>
        Assert.True(Vector4.Distance(expected.ToVector(), actual.ToVector()) <= within,
            $"Expected {expected.ToHex()}, found {actual.ToHex()}.");

    protected static Color PixelOf(Texture picture, int x, int y)
    {
        Assert.True(Color.TryHex(Convert.ToHexString(picture.Pixels!, (y * picture.Width + x) * 4, 4), out var color));
        return color;
    }

    /// <summary>Runs a frame and reads the pixel that shows a point of the world.</summary>
    protected Color At(float x, float y, float z = 0)
    {
        Frames();
        var pixel = Camera.ToScreen(new Vector3(x, y, z));
        return PixelOf(Target.Read((int)pixel.X, (int)pixel.Y, 1, 1), 0, 0);
    }
}
