using System.Xml.Linq;

namespace Lumo.Engine.Tests.Render;

public class MaterialTests() : StageTest(Output.None)
{
    [Fact]
    public void Values_read_back_and_unknown_properties_do_nothing()
    {
        var material = new Material("clothes");
        material.SetColor("_Color3", new Color(4, 2, 0));
        material.SetTextureScale("_Pattern1", new Vector2(2, 3));
        material.SetTextureOffset("_Pattern1", new Vector2(0.5f, 0));
        material.SetFloat("_Nothing", 3);
        material.SetSwitch("_NOTHING_ON", true);
        Assert.Equal(new Color(4, 2, 0), material.GetColor("_Color3"));
        Assert.Equal((new Vector2(2, 3), new Vector2(0.5f, 0)),
            (material.GetTextureScale("_Pattern1"), material.GetTextureOffset("_Pattern1")));
        Assert.Equal((false, 0f, true),
            (material.Has("_Nothing"), material.GetFloat("_Nothing"), material.GetSwitch("_NOTHING_ON")));
    }

    [Fact]
    public void Own_materials_touch_nobody_else_and_end_with_their_renderer()
    {
        var shared = Paint(Red);
        var renderer = Show(shared);
        var own = renderer.Materials;
        own[0].SetColor("_BaseColor", Green);
        var copy = EngineObject.Copy(renderer);
        Assert.Same(own, renderer.Materials);

        EngineObject.DestroyNow(renderer.Object);
        Assert.False(own[0].Alive);
        Assert.Equal((true, Red), (shared.Alive, shared.GetColor("_BaseColor")));
        Assert.Equal(("prop (Instance)", true, Green),
            (copy.SharedMaterials[0].Name, copy.SharedMaterials[0].Alive,
            copy.SharedMaterials[0].GetColor("_BaseColor")));
    }

    [Fact]
    public void Files_set_values_switches_and_effects_and_refuse_unknown_names()
    {
        var file = new AssetFile("test", "test", []);
        var material = MaterialFile.Read(
            XElement.Parse("""<Material Shader="line" Switches="_HIGHLIGHT_ON" _Color="#F00" _Pull="0.5"/>"""), file);
        Assert.Equal((Red, 0.5f, true),
            (material.GetColor("_Color"), material.GetFloat("_Pull"), material.GetSwitch("_HIGHLIGHT_ON")));
        Assert.Throws<FormatException>(() =>
            MaterialFile.Read(XElement.Parse("""<Material Shader="line" _Colour="#F00"/>"""), file));

        var profile = PostProfileFile.Read(XElement.Parse(
            """<PostProfile><Vignette Strength="0.4"/><ColorLookup Active="false"/></PostProfile>"""), file);
        Assert.Equal((0.4f, false), (profile.Get<Vignette>()!.Strength, profile.Get<ColorLookup>()!.Active));
    }
}
