using Lumo.Character;
using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.Client.Tests;

/// <summary>Avatars with pure green skin, in pictures: none of it may show between thighs and chest.</summary>
public class DressedTests() : WardrobeTest(graphics: true)
{
    [Theory]
    [InlineData(TestAvatars.Default, "cf_")]
    [InlineData("cm_toon_default_character_config_chengniannan", "cm_")]
    public void Everybody_is_dressed_in_every_state(string outfit, string prefix)
    {
        var config = TestAvatars.Outfit(outfit);
        config.bodyAsset!.config[0].value = "00FF00FF";
        config.singleUseAssets[AssetTypeKey.clothesTop] = new(prefix + "top_tee_whale");
        config.isDisableHairBack = true;
        var hold =
            HoldDownload(prefix + "top_tee_whale", () => Avatars.CreatePlayer(1, default, config, true), out var load);
        var person = Avatars.GetController(1)!;
        Until(() => person.PrepareFinish);
        var avatar = person.assetController!;
        AssertDressed(avatar, prefix + "plain");

        hold.Dispose();
        Until(() => load.IsCompleted || avatar.singleUseAssets[AssetTypeKey.hairBack].Object.ActiveInScene);
        Assert.True(load.IsCompleted && Finish(load));
        AssertDressed(avatar, prefix + "whole");
        Assert.True(GreenIn(new(0, 0.9f, 0), 2, 40) > 0, "The hands should be green.");

        Wear(avatar, prefix + "dress_summer");
        Wear(avatar, prefix + "bottom_shorts");
        AssertDressed(avatar, prefix + "dress-displaced");
        foreach (var slot in Enum.GetValues<AssetTypeKey>()) avatar.RemoveSingleUseAsset(slot);
        AssertDressed(avatar, prefix + "nothing-on");
    }

    [Fact]
    public void Whose_clothes_are_at_hand_never_stands_in_plain_ones()
    {
        using var parts = new PartsInAdvance(TestAvatars.Outfit(TestAvatars.Default), download: true);
        Assert.True(Finish(parts.AreThere));
        var load = Avatars.CreatePlayer(1, default, TestAvatars.Outfit(TestAvatars.Default), defaultCharacter: true);
        var person = Avatars.GetController(1)!;
        Until(() =>
        {
            Assert.False(person.PrepareFinish && person.IsLoading, "A plain figure stands there.");
            return load.IsCompleted;
        });
        Assert.True(Finish(load));
    }

    [Fact]
    public void A_watch_widens_with_the_wrist_and_not_with_the_hand()
    {
        const int Wrist = 43, HandSize = 57;
        var config = TestAvatars.Outfit(TestAvatars.Default);
        (config.bodyParameters![Wrist], config.bodyParameters[HandSize]) = (1, 0.1f);
        var avatar = TestAvatars.Put(1, config).assetController!;
        Wear(avatar, "cn_acc_hand_watch");
        Frames(2);

        var watch = avatar.InChildren<GirthFit>()!.InChildren<Renderer>()!.Node;
        Assert.Equal(1.14f, watch.WorldScale.Z / avatar.bodyBoneMap["Joint_L_LowerArm"].WorldScale.Z, 0.02f);
    }

    [Fact]
    public void A_womans_top_hides_the_undershirt_of_a_man()
    {
        var config = TestAvatars.Outfit("cm_toon_default_character_config_chengniannan");
        config.singleUseAssets.Remove(AssetTypeKey.clothesCoat);
        var avatar = TestAvatars.Put(1, config).assetController!;
        avatar.bodyAssetInfo!.bodyMeshRender!.Materials[0].SetColor("_SuitColor", new Color(0, 1, 0));
        foreach (var top in new[] { "cf_top_tee_whale", "cf_top_shirt", "cf_top_blouse" })
        {
            Wear(avatar, top);
            Frames();
            var chest = avatar.bodyBoneMap["Joint_UpperChest"].Position;
            TestAvatars.Keep("man-in-" + top, chest, 0.8f, 400, 400);
            Assert.True(GreenIn(chest, 0.5f, 80) == 0, $"The undershirt shows: {top}.");
        }
    }

    [Fact]
    public void A_belt_widens_over_a_coat_and_hides_with_its_wearer()
    {
        var avatar = TestAvatars.Put(1, TestAvatars.Outfit(TestAvatars.Default)).assetController!;
        Wear(avatar, "cn_acc_other_beltbag");
        Wear(avatar, "cf_coat_bomber");
        var belt = avatar.accessoriesAssets[^1].InChildren<SkinRenderer>()!;
        var shape = Enumerable.Range(0, belt.Mesh!.ShapeCount).First(i => belt.Mesh.ShapeName(i) == "UnderCoat");
        Assert.Equal(100, belt.GetShape(shape));
        Assert.Contains(belt, avatar.skinnedMeshInfoTable.Values);

        avatar.RemoveSingleUseAsset(AssetTypeKey.clothesCoat);
        Assert.Equal(0, belt.GetShape(shape));
    }

    static void AssertDressed(CharacterAssetController avatar, string state)
    {
        Frames();
        TestAvatars.Keep("dressed-" + state, new(0, 0.95f, 0), 2, 400, 800);
        var (low, high) = (avatar.bodyBoneMap["Joint_L_UpperLeg"].Position.Y - 0.08f,
            avatar.bodyBoneMap["Joint_UpperChest"].Position.Y);
        foreach (var turn in new[] { 0, 180 })
        {
            avatar.Node.Angles = new(0, turn, 0);
            Assert.True(GreenIn(new(0, (low + high) / 2, 0), high - low, 32) == 0,
                $"Skin shows: {state}, turned by {turn}.");
        }

        avatar.Node.Angles = default;
    }

    static int GreenIn(Vector3 middle, float metres, int width)
    {
        var picture = TestAvatars.Photograph(middle, metres, width, 80);
        var green =
            picture.Pixels!.Chunk(4).Count(pixel => pixel[1] > 100 && pixel[1] > 2 * Math.Max(pixel[0], pixel[2]));
        EngineObject.DestroyNow(picture);
        return green;
    }
}
