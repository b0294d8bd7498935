/*
 * Puts parts on and takes them off a finished avatar and checks what else has to follow: displaced
 * parts, bones, masks, the recorded configuration and the counts of held bundles. Wear and
 * ChangeOrAddAsset report the new part and the names of those destroyed for it, while Config and
 * Skin read the avatar's present state. Several tests take a snapshot of Held first and compare it
 * afterwards, so that a bundle that is never given back, or given back too often, is noticed.
 */
using Lumo.AssetBundles;
using Lumo.Character;
using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.Client.Tests;

public class PartChangeTests : WardrobeTest
{
    readonly CharacterAssetController _avatar;

    public PartChangeTests() => _avatar = Put();

    /// <summary>
    /// Read anew at each use, so the asserts see the configuration as it is after the change.
    /// </summary>
    CharacterConfig Config => _avatar.currentConfig!;

    Material Skin => _avatar.bodyAssetInfo!.bodyMeshRender!.Materials[0];

    [Fact]
    public void A_dress_and_a_bottom_displace_each_other_with_their_bones_and_masks()
    {
        // Top and bottom go first, so that the bones and masks counted next belong to neither and
        // can be compared again at the end.
        _avatar.RemoveSingleUseAsset(AssetTypeKey.clothesTop);
        _avatar.RemoveSingleUseAsset(AssetTypeKey.clothesBottom);
        var (bones, masks) = (_avatar.bodyBoneMap.Count, Masks());
        Wear(_avatar, "cf_top_tee");
        Wear(_avatar, "cf_bottom_skirt");
        Assert.True(_avatar.bodyBoneMap.Count > bones);

        Assert.Equal(["cf_bottom_skirt", "cf_top_tee"], Wear(_avatar, "cf_dress_summer").destroyedAssetsName!);
        // The masks of top and bottom are gone and only the dress's own has joined the first ones.
        // Both sides are sorted, since a mask may sit in any slot.
        Assert.Equal(masks.Append("cf_dress_summer_mask").Order(), Masks());
        Assert.Equal(1, Skin.GetFloat("_HideBra"));
        Assert.False(Config.singleUseAssets.ContainsKey(AssetTypeKey.clothesBottom));

        Assert.Equal(["cf_dress_summer"], Wear(_avatar, "cf_bottom_joggers").destroyedAssetsName!);
        // The name is given in other capitals on purpose: removal ignores case.
        _avatar.RemoveAsset("CF_Bottom_Joggers");
        Assert.Equal((bones, 0), (_avatar.bodyBoneMap.Count, Skin.GetFloat("_HideBra")));
        Assert.Equal(masks, Masks());
        Assert.False(Config.singleUseAssets.ContainsKey(AssetTypeKey.clothesTop));

        string[] Masks() =>
            [.. Enumerable.Range(0, 5).Select(i => Skin.GetTexture($"_CMask{i}").OrNull()?.Name).OfType<string>()
                .Order()];
    }

    [Fact]
    public void What_is_put_on_while_the_camera_is_in_the_head_is_not_seen_from_inside()
    {
        var camera = Camera.Main!.Node;
        // The test places the camera itself, so the brain must not steer it.
        camera.Get<CameraBrain>()!.Enabled = false;
        _avatar.nearDisable = true;
        camera.Position = _avatar.bodyBoneMap["AccNode_HeadsLower"].Position;
        Frames();

        // The dress is put on after the hiding has begun, so its renderers must be hidden too
        // although they did not exist at that moment.
        var part = Wear(_avatar, "cf_dress_summer").newAssetInfo!;
        Frames();
        Assert.All(part.Below<Renderer>(), mesh => Assert.False(mesh.Enabled));

        camera.Position += Vector3.UnitZ;
        Frames();
        Assert.All(part.Below<Renderer>(), mesh => Assert.True(mesh.Enabled));
    }

    [Fact]
    public void Accessories_give_way_to_their_own_kind_only()
    {
        _avatar.RemoveSingleUseAsset(AssetTypeKey.accessories);
        // Badge and bird are both of the kind "other" and still bear each other; the two hats
        // below do not.
        foreach (var name in "cn_acc_hat_cap cn_acc_other_badge cn_acc_other_bird cf_acc_back_pack".Split(' '))
            Assert.Empty(Wear(_avatar, name).destroyedAssetsName!);

        Assert.Equal(["cn_acc_hat_cap"], Wear(_avatar, "cn_acc_hat_straw").destroyedAssetsName!);
        Assert.Equal(["cn_acc_other_badge"], Wear(_avatar, "cn_acc_other_badge").destroyedAssetsName!);
        _avatar.RemoveAsset("CF_acc_back_pack");

        // A replacement goes to the end of the list. From cap, badge, bird, pack, the straw hat
        // gives badge, bird, pack, straw; the second badge gives bird, pack, straw, badge; then
        // the pack is taken out. The configuration has to keep the same order, and index 1 is the
        // straw hat.
        string[] worn = ["cn_acc_other_bird", "cn_acc_hat_straw", "cn_acc_other_badge"];
        Assert.Equal(worn, _avatar.accessoriesAssets.Select(part => part.CleanedName));
        Assert.Equal(worn, Config.accessoriesAssets.Select(entry => entry.assetName));
        Assert.Equal("AccNode_Hat", _avatar.GetCharacterAccessoryAssetByIndex(1)!.Node.Parent!.Name);
        Assert.Equal(1, Wear(_avatar, "cn_acc_neck_pendant").newAssetInfo!.Node.LocalScale.X);
        var man = Put(TestAvatars.Outfit(TestAvatars.Starters[^1]), userId: 2);
        // The same pendant is enlarged to 1.17 on the male figure and stays at 1 on the default
        // one.
        Assert.Equal(1.17f, Wear(man, "cn_acc_neck_pendant").newAssetInfo!.Node.LocalScale.X);
    }

    [Fact]
    public void The_back_hair_is_only_hidden_until_another_comes()
    {
        var old = _avatar.singleUseAssets[AssetTypeKey.hairBack];
        _avatar.RemoveSingleUseAsset(AssetTypeKey.hairBack);
        // Removing the back hair leaves the object alive but inactive and sets the flag in the
        // configuration; only the next hair destroys it and clears the flag.
        Assert.Equal((true, false, true), (old.Alive, old.Object.Active, Config.isDisableHairBack));

        var hair = Wear(_avatar, "cn_hair_back_ponytail").newAssetInfo!;
        Assert.Equal((false, true, false), (old.Alive, hair.Object.Active, Config.isDisableHairBack));
        Assert.All(hair.springBones, chain => Assert.Equal(_avatar.springBoneColliders, chain.Colliders));
        // Without this, two empty collider lists would satisfy the comparison above.
        Assert.NotEmpty(_avatar.springBoneColliders);
    }

    [Theory]
    [InlineData("nothing")]
    [InlineData("CmOrvinHeadNew")]
    [InlineData("pat_clothes_03")]
    public void What_cannot_be_put_on_changes_nothing(string name)
    {
        var (text, held) = (_avatar.GetCharacterConfigJson(), Held);
        Assert.True(Wear(_avatar, name).newAssetInfo == null);
        // The head cannot be taken off this way, so this call too must leave the record and the
        // held bundles alone.
        _avatar.RemoveSingleUseAsset(AssetTypeKey.head);

        Assert.Equal(text, _avatar.GetCharacterConfigJson());
        Assert.Equal(held, Held);
    }

    [Fact]
    public void A_part_that_is_replaced_while_its_pattern_loads_leaves_no_trace()
    {
        var slow = new AssetConfig("cf_top_blouse");
        slow.ChangeConfigEntry("Object_Clothes/MatClothes/_Pattern1", "pat_clothes_03");
        // The blouse waits for its pattern while the knit top is put on and finished. Only then is
        // the download let go, and the late blouse must neither replace the knit nor keep a
        // bundle.
        var hold =
            HoldDownload("pat_clothes_03", () => _avatar.ChangeOrAddAsset(slow, AssetLoadMode.Silent), out var first);
        Wear(_avatar, "cf_top_knit");
        var held = Held;
        hold.Dispose();
        Finish(first);

        Assert.Equal("cf_top_knit", Config.singleUseAssets[AssetTypeKey.clothesTop].assetName);
        Assert.Equal(held, Held);
    }

    [Fact]
    public void Properties_are_recorded_once_and_their_textures_counted_across_avatars()
    {
        var (head, other) = (_avatar.headAssetInfo!, Put(userId: 2));
        // The number of entries is taken before the changes: setting a property again must
        // overwrite its entry, not add another.
        var (entries, key) =
            (Config.headAsset!.config.Count, head.FindConfigInfoEntriesById("pid_lipstick_texture")![0].key);
        Set(_avatar, head, "lipstick_texture", "pat_lipstick_02");
        Set(other, other.headAssetInfo, "lipstick_texture", "pat_lipstick_02");
        // A line of Held is a bundle name and its count; two avatars wear this texture, so it
        // reads 2.
        Assert.Contains("pat_lipstick_02 2", Held);

        Set(_avatar, head, "lipstick_texture", "pat_lipstick_03");
        // A texture that does not exist and an unknown id are both refused, and the value set just
        // before stays.
        Assert.False(Finish(_avatar.ChangeAssetProperty(head, key, "nothing", AssetLoadMode.Silent)));
        Assert.False(Finish(_avatar.ChangeAssetPropertyById(head, "pid_unknown", "1")));
        Assert.Equal(("pat_lipstick_03", entries),
            (_avatar.GetAssetProperty(head, key), Config.headAsset.config.Count));
        Assert.Equal("pat_lipstick_02", other.headAssetInfo!.GetConfigValueDirectByKey(key));
        Assert.Contains("pat_lipstick_02 1", Held);

        // Avatar 2 was the last to use pat_lipstick_02, so destroying it must give that bundle
        // back.
        Avatars.DestroyPlayer(2);
        Assert.Equal(["pat_lipstick_03 1"], Patterns());
        Set(_avatar, head, "lipstick_texture", "");
        Assert.Empty(Patterns());

        IEnumerable<string> Patterns() => Held.Where(bundle => bundle.StartsWith("pat_", StringComparison.Ordinal));
    }

    [Fact]
    public void Memory_returns_to_its_level_after_200_changes_of_clothes()
    {
        var names = ("cf_top_blouse cf_bottom_skirt cf_coat_wool cn_hair_back_ponytail cn_acc_hat_cap "
            + "cf_dress_summer cf_coat_bomber cn_hair_back_long cn_acc_hat_straw cf_shoes_heels").Split(' ');
        // Two rounds first, so that what is loaded or created only once is already in the
        // baseline. 200 is a multiple of the ten names, so both runs end in the same clothes.
        Change(2 * names.Length);
        var (held, nodes, memory) = (Held, Nodes(), Memory());

        Change(200);

        Assert.Equal(held, Held);
        Assert.Equal(nodes, Nodes());
        // Growth of less than 1 MiB (1 << 20 bytes) is accepted, and Until allows the memory time
        // to settle.
        Until(() => Memory() - memory < 1 << 20);

        void Change(int times)
        {
            for (var i = 0; i < times; i++)
            {
                var wanted = new AssetConfig(names[i % names.Length]);
                // Entries 0 and 5 of the ten get a pattern: the blouse pat_clothes_02 (0 % 2 + 2),
                // the dress pat_clothes_03 (5 % 2 + 2).
                if (i % 5 == 0)
                    wanted.config.Add(new("Object_Clothes/MatClothes/_Pattern1", $"pat_clothes_0{i % 2 + 2}"));
                Assert.True(Finish(_avatar.ChangeOrAddAsset(wanted, AssetLoadMode.Silent)).newAssetInfo);
            }
        }

        int Nodes()
        {
            List<Node> all = [];
            // Inactive nodes count as well, or hidden parts could pile up unnoticed.
            _avatar.AllInChildren(all, inactive: true);
            return all.Count;
        }

        static long Memory()
        {
            Frames();
            return GC.GetTotalMemory(forceFullCollection: true);
        }
    }
}
