/*
 * Checks how configuration entries and body masks change the materials of a part, and how an
 * external accessory follows its anchor. Keys have the form renderer/material/property, where the
 * material is given by name or as mat:number. The constructor builds a fresh part for each case;
 * Apply declares one entry and applies it, while the strict test hands a whole configuration to
 * ApplyConfig. Results are read from the renderer's own materials, which must stay apart from the
 * shared ones.
 */
using Lumo.AssetBundles;
using Lumo.Character;
using static Lumo.Character.CharacterAssetInfoBase;
using static Lumo.Character.CharacterAssetInfoBase.AssetConfigInfoType;

namespace Lumo.Client.Tests;

/// <summary>A part made by hand: one renderer "Skin" with the materials "A" and "B".</summary>
public class PartAppearanceTests : ClientTest
{
    readonly CharacterBodyAssetInfo _part;
    readonly SkinRenderer _skin;

    public PartAppearanceTests()
    {
        _part = new SceneObject("part").Add<CharacterBodyAssetInfo>();
        _skin = new SceneObject("Skin", _part.Node).Add<SkinRenderer>();
        _skin.SharedMaterials = [new("skin") { Name = "A" }, new("skin") { Name = "B" }];
        _part.skinnedMeshInfos = [new() { key = "body_mesh", skinnedMeshRenderer = _skin }];
    }

    /// <summary>
    /// The last column is what reads back. "much" is no number, so _RimLift keeps its 0.35; "#123"
    /// doubles its digits to 112233 and gets the opaque alpha FF; a vector entry reads back as
    /// null. Applying succeeds in each row, even where nothing changes.
    /// </summary>
    [Theory]
    [InlineData(type_float, "_RimLift", "0.25", "0.25")]
    [InlineData(type_float, "_RimLift", "much", "0.35")]
    [InlineData(type_integer, "_RimLift", "3", "3")]
    [InlineData(type_color, "_BaseColor", "#123", "112233FF")]
    [InlineData(type_color, "_BaseColor", "red", "F6D5C3FF")]
    [InlineData(type_bool, "_EyeShadowSpark", "", "1")]
    [InlineData(type_texture_scale_y, "_CheekTex:sy", "4", "4")]
    [InlineData(type_texture_offset_x, "_CheekTex:ox", "-0.5", "-0.5")]
    [InlineData(type_vector, "_BaseColor", "(1,1,1,1)", null)]
    public void A_value_reads_back_and_an_unreadable_one_changes_nothing(
        AssetConfigInfoType type, string property, string value, string? read)
    {
        var shared = _skin.SharedMaterials[1];
        Assert.True(Apply(type, "Skin/B/" + property, value));

        Assert.Equal(read, _part.GetConfigValueDirectByKey("Skin/B/" + property));
        // Material B was written to, so neither the shared B nor the neighbouring A may have moved
        // from 0.35.
        Assert.Equal((0.35f, 0.35f), (shared.GetFloat("_RimLift"), _skin.Materials[0].GetFloat("_RimLift")));
    }

    [Fact]
    public void Entries_reach_keywords_single_axes_and_materials_by_number()
    {
        // Numbers count from zero, so mat:1 is material B.
        Apply(type_bool, "Skin/mat:1/_EyeShadowSpark", "yes");
        Apply(type_texture_scale_x, "Skin/mat:1/_CheekTex:sx", "2");
        Apply(type_texture_scale_y, "Skin/mat:1/_CheekTex:sy", "3");
        var material = _skin.Materials[1];
        Assert.True(material.GetSwitch("_EYESHADOWSPARK_ON"));
        Assert.Equal(new Vector2(2, 3), material.GetTextureScale("_CheekTex"));

        Apply(type_bool, "Skin/mat:1/_EyeShadowSpark", "0");
        Assert.False(material.GetSwitch("_EYESHADOWSPARK_ON"));
    }

    /// <summary>
    /// The second column tells whether a strict run goes on past the bad entry and succeeds.
    /// </summary>
    [Theory]
    [InlineData("Skin/A", false, "key not valid")]
    [InlineData("Hair/A/_RimLift", false, "target not found :Hair")]
    [InlineData("Skin/mat:2/_RimLift", true, "material not found")]
    [InlineData("Skin/mat:x/_RimLift", true, "material accessor parse error")]
    [InlineData("Skin/A/_Gloss", true, "shader property not found")]
    public void Only_a_broken_key_or_a_missing_renderer_ends_a_strict_configuration(string key, bool passes,
        string message)
    {
        const string Later = "Skin/A/_RimLift";
        _part.configInfo = [new() { key = key }, new() { key = Later }];
        // An undeclared key comes first and does not end even a strict run. The last entry shows
        // whether the run got past the key under test.
        var config = new AssetConfig { config = [new("undeclared", "1"), new(key, "1"), new(Later, "1")] };

        Assert.Equal(passes, Finish(_part.ApplyConfig(config, AssetLoadMode.Silent, failOnError: true)));
        Assert.Equal(passes, _part.GetConfigValueDirectByKey(Later) == "1");
        ExpectLogged(message);
        Assert.True(Finish(_part.ApplyConfig(config, AssetLoadMode.Silent, failOnError: false)));
        Assert.Equal("1", _part.GetConfigValueDirectByKey(Later));
    }

    [Fact]
    public void A_sixth_mask_takes_the_last_slot_and_none_stops_covering()
    {
        var masks = Enumerable.Range(0, 6).Select(_ => Texture.FromPixels(1, 1, [0, 0, 0, 255])).ToList();
        masks.ForEach(_part.SetBodyMask);
        // The slots read 0 to 4, then Spare: mask 5 has taken slot 4 and pushed mask 4 into Spare.
        Assert.Equal([0, 1, 2, 3, 5, 4], Slots());

        _part.RemoveBodyMask(masks[1]);
        _part.RemoveBodyMask(masks[3]);
        // Removing mask 1 makes room for mask 4 from Spare; mask 3 leaves its slot empty, which
        // IndexOf reports as -1.
        Assert.Equal([0, 4, 2, -1, 5, -1], Slots());

        int[] Slots() =>
            [.. ((string[])["0", "1", "2", "3", "4", "Spare"]).Select(
                slot => masks.IndexOf(_skin.Materials[0].GetTexture("_CMask" + slot)!))];
    }

    /// <summary>
    /// With damping 2 a step of 6 is followed by only 0.1 in the frame; a tiny damping or a tiny
    /// step makes the accessory arrive at once.
    /// </summary>
    [Theory]
    [InlineData(2, 6, 0.1f)]
    [InlineData(0.01f, 6, 6)]
    [InlineData(2, 0.002f, 0.002f)]
    public void An_external_accessory_trails_its_anchor(float damping, float step, float followed)
    {
        var pet = new SceneObject("pet", _part.Node).Add<CharacterExternalAccessoryAssetInfo>();
        (pet.DampingFollow, pet.Damping) = (true, damping);
        Frames();
        _part.Node.Position = new(step, 0, 0);
        Frames();
        Assert.Equal(followed, pet.Node.Position.X, 1e-5);
    }

    bool Apply(AssetConfigInfoType type, string key, string value)
    {
        // The type is known only from the declaration, so this has to come before the entry is
        // applied.
        _part.configInfo.Add(new() { type = type, key = key });
        return Finish(_part.ApplyConfigEntry(new(key, value), AssetLoadMode.Silent));
    }
}
