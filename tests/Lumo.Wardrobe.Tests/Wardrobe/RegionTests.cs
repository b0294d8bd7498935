/*
 * Moves the sliders of the region editors to both ends and demands that the figure looks different
 * at each. The two lists of types feed the theories, one editor per case, while hair and garment
 * share a test that prepares textures first. MoveAll opens an editor and drives its sliders, Shape
 * turns the avatar's present state into one text, and comparing these texts replaces comparing
 * pictures.
 */
using Lumo.App.Panel;
using Lumo.Character;
using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.Client.Tests;

public class RegionTests : EditorTest
{
    public static TheoryData<Type> OfBody =>
    [
        typeof(FullBodyPanel), typeof(ShoulderPanel), typeof(ChestPanel), typeof(WaistPanel), typeof(HipPanel),
        typeof(ArmPanel), typeof(LegPanel),
    ];

    public static TheoryData<Type> OfHead =>
    [
        typeof(FaceCustomizePanel), typeof(EarCustomizePanel), typeof(NoseCutomizePanel), typeof(MouthCustomizePanel),
        typeof(EyebrowCustomizePanel), typeof(EyelidCustomizePanel), typeof(EyeCustomizePanel),
        typeof(MakeUpCustomizePanel),
    ];

    [Theory]
    [MemberData(nameof(OfBody))]
    public void Every_slider_of_the_body_is_in_the_next_picture(Type region) => MoveAll(region);

    [Fact]
    public void An_avatar_that_was_saved_without_a_skin_pattern_has_the_plain_one()
    {
        Set(Avatar, Avatar.bodyAssetInfo, "ColorMask_Texture", "");
        // The pattern was emptied before the panel opened, so the button has to fall back to the
        // plain one by itself.
        Assert.Equal("pat_colormask_00", Open<FullBodyPanel>().colorMaskButton.data!.value);
    }

    [Theory]
    [MemberData(nameof(OfHead))]
    public void Every_slider_of_the_head_is_in_the_next_picture(Type region)
    {
        // Its strength shows only while there is glitter.
        Set(Avatar, Avatar.headAssetInfo, "EnableEyeShadowLowSpark_bool", "1");
        Open<FacePanel>();
        MoveAll(region);
    }

    [Fact]
    public void Every_slider_of_the_hair_and_of_a_garment_is_in_the_next_picture()
    {
        var fringe = Avatar.GetCharacterSingleUseAssetByKey(AssetTypeKey.hairFront);
        var jumper = Wear(Avatar, "cf_top_knit").newAssetInfo;
        // Sliders of a layer without a texture are asleep, so each layer gets one before its
        // editor opens.
        foreach (var layer in HairHighCustomizeData.Layers)
            Set(Avatar, fringe, layer + "_texture", "pat_glosstexture_02");
        Set(Avatar, jumper, "texture_pattern1", "pat_clothes_03");
        MoveAll(typeof(HairCustomizePanel));
        MoveAll(typeof(Hair_HighCustomizePanel), new HairHighCustomizeData(AssetTypeKey.hairFront));
        MoveAll(typeof(AssetPropertyCustomizePanel),
            new AssetPropertyCustomizePanel.AssetPropertyCustomizeData { assetInfo = jumper });
    }

    void MoveAll(Type region, object? data = null)
    {
        // Shape includes the angles and positions of the nodes. A running animation would change
        // them between frames and make a dead slider look alive.
        Avatar.animator!.Enabled = false;

        // Shut lids hide what their sliders do.
        Avatar.InChildren<FaceDriver>()!.enableBlink = false;
        Assert.True(Panels.PushPanel(region.Name, data));
        Until(() => !Panels.PanelChanging);
        Picture(region.Name);

        var cells = new List<SliderChangeButton>();
        Panels.GetCurrentPanel()!.AllInChildren(cells);
        // An editor without sliders would pass the loop below unchecked.
        Assert.NotEmpty(cells);
        foreach (var cell in cells)
        {
            cell.OnClick();
            var slider = SliderControl.currentSlider!._slider;
            var (before, looks) = (slider.Value, new HashSet<string>());
            // With equal ends both looks would be the same for a reason that has nothing to do
            // with the avatar.
            Assert.True(slider.Max > slider.Min, cell.sliderText.Text);
            foreach (var end in (float[])[slider.Max, slider.Min])
            {
                slider.Value = end;
                // The slider's value has to reach the avatar within this step, as Shape is read
                // straight after it.
                Frames();
                looks.Add(Shape());
                Picture($"{region.Name} {cell.sliderText.Text} {end * 100:F0}");
            }

            // The old value is put back so that the next slider starts from the same figure.
            slider.Value = before;
            // Two different texts mean that the ends differ; a slider without effect leaves one
            // entry in the set.
            Assert.True(looks.Count == 2, cell.sliderText.Text);
        }
    }

    /// <summary>Everything that gives the figure its shape, and all values of its materials.</summary>
    string Shape()
    {
        var (nodes, skins) = (new List<Node>(), new List<SkinRenderer>());
        // Inactive nodes are included, so a change to a hidden part counts too.
        Avatar.AllInChildren(nodes, inactive: true);
        Avatar.AllInChildren(skins);
        var places = nodes.Select(node => $"{node.LocalPosition} {node.LocalScale} {node.LocalAngles}");
        return string.Join('\n', places.Concat(skins.SelectMany(Weights)).Concat(Look(Avatar)));
    }

    /// <summary>
    /// Yields the weight of each shape of the mesh, and nothing for a skin without a mesh.
    /// </summary>
    static IEnumerable<string> Weights(SkinRenderer skin) =>
        Enumerable.Range(0, skin.Mesh.OrNull()?.ShapeCount ?? 0).Select(i => $"{skin.GetShape(i)}");
}
