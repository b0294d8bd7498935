namespace Lumo.Engine.Tests.Render;

public class ShaderTests : StageTest
{
    public static TheoryData<string> Shaders => [.. typeof(Material).Assembly.GetManifestResourceNames()
        .Select(name => name.Split('/'))
        .Where(path => path is ["shaders", var file] && file.EndsWith(".glsl", StringComparison.Ordinal))
        .Select(path => Path.GetFileNameWithoutExtension(path[1]))];

    /// <summary>A program that does not compile logs an error, which fails the test.</summary>
    [Theory]
    [MemberData(nameof(Shaders))]
    public void Compiles_with_nothing_and_with_everything(string shader)
    {
        var file = ShaderFile.Named(shader);
        file.Program(default);
        file.Program(new Variant(uint.MaxValue, uint.MaxValue, Lamps: true));
    }

    [Fact]
    public void Make_up_lies_on_the_face_in_order_and_follows_every_change()
    {
        var face = Paint(Color.White, "skin");
        face.SetSwitch("_FACE_ON", true);
        Show(face);
        var bare = At(0.5f, 0.5f);
        face.SetTexture("_LipstickTex", Halves(Color.White, Color.Clear, stacked: true));
        face.SetColor("_LipstickColor", Red);
        face.SetTexture("_FacePattern2Tex", Halves(Color.White, Color.Clear));
        face.SetColor("_FacePattern2Color", Green);
        Near(bare, At(0.5f, 0.5f));
        Near(Red with { R = bare.R }, At(0.5f, -0.5f));
        Near(Green with { G = bare.G }, At(-0.5f, -0.5f));

        EngineObject.DestroyNow(face.GetTexture("_FacePattern2Tex"));
        Near(Red with { R = bare.R }, At(-0.5f, -0.5f));
    }

    [Fact]
    public void Masks_of_clothes_hide_the_skin_together()
    {
        var body = Paint(Red, "skin");
        body.SetTexture("_CMask0", Halves(Color.Black, Color.White));
        body.SetTexture("_CMask4", Halves(Color.Black, Color.White, stacked: true));
        Show(body);
        Near(Blue, At(-0.5f, 0.5f));
        Near(Blue, At(0.5f, -0.5f));
        Near(Red, At(0.5f, 0.5f), 0.1f);
    }

    [Fact]
    public void Clothes_take_the_colour_of_their_number_and_only_that_number_its_pattern()
    {
        var cloth = Paint(Red, "clothes", "_Color2");
        var mesh = Square();
        Array.Fill(mesh.Uv2, new Vector2(2));
        Show(cloth, mesh: mesh);
        cloth.SetTexture("_Pattern1", Texture.White);
        Near(Red, At(0, 0), 0.1f);
        cloth.SetTexture("_Pattern2", Texture.White);
        cloth.SetColor("_PatternColor2", Green);
        Near(Green, At(0, 0), 0.1f);
    }

    [Fact]
    public void The_iris_follows_the_drive()
    {
        var iris = new Material("iris");
        iris.SetFloat("_IrisScaleX", 0.5f);
        iris.SetFloat("_IrisScaleY", 0.5f);
        Show(iris);
        Near(Blue, At(0, 0.7f));
        iris.SetFloat("_DriveY", -0.3f);
        Assert.InRange(At(0, 0.7f).B, 0, 0.4f);
    }

    [Fact]
    public void Figures_are_outlined_in_their_own_ink()
    {
        var skin = Paint(Color.White, "skin");
        skin.SetColor("_OutlineColor", Green);
        skin.SetFloat("_OutlineWidth", 1);
        Show(skin);
        var edge = At(0.99f, 0);
        Assert.True(edge.G > edge.R + 0.4f && edge.A == 1, edge.ToHex());
        skin.SetFloat("_OutlineWidth", 0);
        Assert.Equal(At(0.99f, 0).G, At(0.99f, 0).R, 0.1f);
    }
}
