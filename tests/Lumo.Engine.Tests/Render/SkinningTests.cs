namespace Lumo.Engine.Tests.Render;

public class SkinningTests : StageTest
{
    [Theory]
    [InlineData(0, 0, 1, false)]
    [InlineData(70, 0, 1, false)]
    [InlineData(-100, 0, 1, true)]
    [InlineData(40, 30, 1, false)]
    [InlineData(85, -4.5f, 3, false)]
    public void Leaving_out_triangles_changes_no_pixel(float tilt, float z, float scale, bool mirrored)
    {
        Camera.MirrorFaces = mirrored;
        if (mirrored) Camera.Projection *= Matrix4x4.CreateScale(-1, 1, 1);
        var cloth = Paint(Red, "clothes", "_Color1");
        cloth.TwoSided = true;
        var rigid = Show(cloth, new Vector3(0.3f, 0, z), Sleeve());
        (rigid.Node.LocalAngles, rigid.Node.LocalScale) = (new Vector3(tilt, 10, 20), new Vector3(1, scale, 0.8f));
        var (whole, all) = Drawn();

        rigid.Enabled = false;
        var skinned = rigid.Object.Add<SkinRenderer>();
        (skinned.Mesh, skinned.SharedMaterials) = (rigid.Mesh, [cloth]);
        var (sifted, few) = Drawn();

        Assert.Contains(whole.Chunk(4), pixel => pixel[0] > 128);
        Assert.InRange(whole.Zip(sifted).Count(pair => Math.Abs(pair.First - pair.Second) > 24), 0, 8);
        Assert.InRange(few, 1, all * 0.9);
    }

    [Fact]
    public void Skin_under_clothes_is_not_drawn_until_they_are_taken_off()
    {
        var skin = Paint(Red, "skin");
        var body = new SceneObject("Body").Add<SkinRenderer>();
        (body.Mesh, body.SharedMaterials) = (Sleeve(), [skin]);
        var bare = Drawn().Triangles;

        skin.SetTexture("_CMask1", Halves(Color.Black, Color.White, stacked: true));
        Assert.InRange(Drawn().Triangles, bare * 0.4, bare * 0.6);
        Near(Blue, At(0, -0.1f, -0.5f));
        Assert.InRange(At(0, 0.1f, -0.5f).B, 0, 0.3f);

        skin.SetTexture("_CMask1", null);
        Assert.Equal(bare, Drawn().Triangles);
    }

    /// <summary>An open tube along y, with a seam down its side.</summary>
    static Mesh Sleeve()
    {
        const int Steps = 60, Row = Steps + 1;
        var uv = Enumerable.Range(0, Row * Row).Select(i => new Vector2(i % Row, i / Row) / Steps).ToArray();
        var mesh = new Mesh
        {
            Uv = uv,
            Vertices = [.. uv.Select(Place)],
            Triangles =
            [
                .. Enumerable.Range(0, Steps * Row).Where(i => i % Row < Steps)
                    .SelectMany(i => new[] { i, i + Row, i + 1, i + 1, i + Row, i + Row + 1 }),
            ],
        };
        mesh.Apply();
        return mesh;

        static Vector3 Place(Vector2 at) => new(float.CosPi(at.X * 2) / 2, at.Y * 2 - 1, float.SinPi(at.X * 2) / 2);
    }

    (byte[] Pixels, long Triangles) Drawn()
    {
        var before = ShotPainter.TrianglesDrawn;
        Frames();
        return (Target.Read(0, 0, Side, Side).Pixels!, ShotPainter.TrianglesDrawn - before);
    }
}
