/*
 * Tests shaping on whole avatars: sliders, saving, body measures, shoes, hiding near the camera,
 * cloth and the table editor. Put assembles an avatar, by default the light one, and PutStill also
 * stops what would move its bones by itself. A test changes a slider or a setting, lets frames run
 * so that the components take it up, and then reads bones, bounds or the config. Reading before a
 * frame has run would see the old state.
 */
using Lumo.App.Data;
using Lumo.Character;
using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.Client.Tests;

public class ShapedAvatarTests : ShapeTest
{
    static CharacterAssetController Put(CharacterConfig? config = null, long user = 1) =>
        TestAvatars.Put(user, config ?? Light()).assetController!;

    /// <summary>
    /// Joint_Root is left out because its height is adjusted when the body is measured; a slider
    /// that moved only the root would otherwise seem to work.
    /// </summary>
    static (Vector3, Quaternion, Vector3)[] Skeleton(CharacterAssetController avatar)
    {
        var nodes = new List<Node>();
        avatar.bodyAssetInfo!.AllInChildren(nodes);
        return [.. nodes.Where(node => node.Name != "Joint_Root")
            .Select(node => (node.LocalPosition, node.LocalRotation, node.LocalScale))];
    }

    /// <summary>
    /// Animation, blinking and springs are switched off, so that a difference between two snapshots
    /// of the skeleton comes from the slider alone.
    /// </summary>
    static CharacterAssetController PutStill(CharacterConfig? config = null, long user = 1)
    {
        var avatar = Put(config, user);
        avatar.animator!.Enabled = false;

        // Shut lids lie the same however they are shaped.
        avatar.InChildren<FaceDriver>(inactive: true)!.enableBlink = false;
        // All components are collected and then narrowed down to the spring chains.
        var solvers = new List<Component>();
        avatar.AllInChildren(solvers);
        foreach (var chain in solvers.OfType<SpringChain>()) chain.Enabled = false;
        // Lets the last movement settle before a test takes its first snapshot.
        Frames(2);
        return avatar;
    }

    /// <summary>
    /// Takes the heel that is lower in the world, so that the result does not depend on which foot
    /// is lifted.
    /// </summary>
    static float LowerHeel(CharacterAssetController avatar) =>
        Math.Min(avatar.bodyBoneMap["Joint_L_Heel"].Position.Y, avatar.bodyBoneMap["Joint_R_Heel"].Position.Y);

    [Fact]
    public void Every_slider_that_an_editor_shows_moves_a_bone()
    {
        var avatar = PutStill();
        // The columns are the group, the index of the slider, a mark and the name. A dash as the
        // mark means that the slider is not shown, and such lines are skipped.
        var shown = TextTable.ReadFile(Path.Combine(ContentFolders.Source, "avatar", "shapes.txt"))
            .Where(line => line[2] != "-");
        foreach (var line in shown)
        {
            var slider = (line[0] == "body"
                ? avatar.bodyCustomize!.parameters
                : avatar.headCustomize!.parameters)[int.Parse(line[1])];
            // The snapshot is taken anew for each line, because the sliders before it stay at
            // their maximum.
            var before = Skeleton(avatar);
            slider.value = slider.max;
            Frames();
            Assert.False(before.SequenceEqual(Skeleton(avatar)), $"{line[3]} does nothing.");
        }
    }

    [Fact]
    public void All_values_survive_saving_even_from_a_record_of_56()
    {
        var old = Light();
        // Cuts the record to 56 body values. The avatar must fill up the rest, as the 59 expected
        // below shows.
        old.bodyParameters = old.bodyParameters![..56];
        var edited = Put(old);
        // The fixed seed gives the same values in every run, so a failure can be repeated.
        var random = new Random(3);
        // The index runs over body and head sliders together, so 11 to 13 are body sliders; they
        // keep the values they have.
        foreach (var slider in Sliders(edited).Where((_, i) => i is < 11 or > 13))
            slider.value = Maths.Lerp(slider.min, slider.max, random.NextSingle());
        // The values reach the config and the bones during a frame, so saving has to wait for it.
        Frames();

        // The copy goes to another user, so both avatars stand side by side and can be compared.
        var loaded = Put(JsonText.Read<CharacterConfig>(edited.GetCharacterConfigJson()), user: 2);

        Assert.Equal(59, loaded.currentConfig!.bodyParameters!.Length);
        Assert.Equal(Sliders(edited).Select(slider => slider.value), Sliders(loaded).Select(slider => slider.value));
        Assert.All(edited.bodyBoneMap.Where(bone => !bone.Key.StartsWith("AccNode")),
            bone => Near(bone.Value.LocalScale, loaded.bodyBoneMap[bone.Key].LocalScale, bone.Key));

        static IEnumerable<CharacterCustomizeParameter> Sliders(CharacterAssetController avatar) =>
            avatar.bodyCustomize!.parameters.Concat(avatar.headCustomize!.parameters);
    }

    [Fact]
    public void Nobody_is_a_giant_and_the_head_keeps_what_was_asked_for()
    {
        var avatar = Put();
        var (body, head, config) =
            (avatar.bodyCustomize!.parameters, avatar.headCustomize!.parameters, avatar.currentConfig!);
        // 1.4 is above what the body allows: slider 0 is cut to 1 and slider 44 to 1.15. The head
        // slider keeps its 1.4, and only the value stored in the config is cut to 1.
        body[0].value = body[44].value = head[0].value = 1.4f;
        Frames();

        Assert.Equal((1, 1.15f, 1.4f), (body[0].value, body[44].value, head[0].value));
        Assert.Equal((1, 1.15f, 1),
            (config.bodyParameters![0], config.bodyParameters[44], config.headParameters![0]));
        var giant = Light();
        // A loaded record is limited as well: neither NaN nor 500 may reach a slider. NaN would
        // fail the range check too.
        giant.bodyParameters = [float.NaN, .. Enumerable.Repeat(500f, CharacterConfig.AllBodyValues - 1)];
        Assert.All(Put(giant, user: 2).bodyCustomize!.parameters, slider => Assert.InRange(slider.value, 0, 1.3f));

        // Refreshing the head puts all its stored values at 0.6. This may take several frames,
        // hence the wait.
        avatar.headCustomize.Refresh();
        Until(() => config.headParameters.All(value => value == 0.6f));
    }

    [Fact]
    public void Without_its_tables_an_avatar_is_shown_unshaped()
    {
        // The broken text must be in place before Put, because the tables are read while the
        // avatar is being assembled.
        Table("bodyvardata_json", "broken");
        Table("headvardata_json", "broken");

        var avatar = Put();
        // Moving a slider without tables must do no harm: the avatar stays active and Node_Height
        // keeps a scale of one.
        avatar.bodyCustomize!.parameters[44].value = 0.3f;
        Frames();

        ExpectLogged("CustomVarData load failed");
        Assert.True(avatar.Object.Active);
        Assert.False(avatar.bodyCustomize.IsLoaded() || avatar.headCustomize!.IsLoaded());
        Assert.Equal(Vector3.One, avatar.bodyBoneMap["Node_Height"].LocalScale);
    }

    [Fact]
    public void A_component_without_an_avatar_warns_once()
    {
        new SceneObject("Alone").Add<CharacterBodyCustomize>();
        // Several frames pass, so a warning repeated in each of them would be caught.
        Frames(5);
        Assert.Single(Logged, line => line.Contains("Cannot find CharacterAssetController"));
    }

    [Fact]
    public void Shorter_legs_stay_on_the_ground_and_are_measured()
    {
        var avatar = Put();
        // Without shoes the heels belong near the ground itself, with no heel height to allow for.
        avatar.RemoveSingleUseAsset(AssetTypeKey.clothesShoes);
        Frames(3);
        var (legs, height) = (avatar.characterBodyInfo.LegLength, avatar.characterBodyInfo.Height);

        // Sliders 49 and 51 go to their minimum, which shortens the legs.
        foreach (var slider in new[] { 49, 51 }.Select(i => avatar.bodyCustomize!.parameters[i]))
            slider.value = slider.min;
        Frames(3);
        // The lengths are measured again before they are compared. Legs and whole height must
        // shrink by similar amounts, while the lower heel stays just above zero.
        avatar.CalculateCharacterBodyInfo();

        Assert.InRange(LowerHeel(avatar), 0.008f, 0.016f);
        Assert.InRange(legs - avatar.characterBodyInfo.LegLength, 0.07f, 0.13f);
        Assert.InRange(height - avatar.characterBodyInfo.Height, 0.07f, 0.13f);

        // A missing bone must end in a log entry, not in an exception.
        avatar.bodyBoneMap.Remove("Joint_L_Toes");
        avatar.CalculateCharacterBodyInfo();
        ExpectLogged("Calculate failed, probably missing a bone");
    }

    [Fact]
    public void Heels_are_measured_alike_in_every_pose()
    {
        var avatar = Put();
        var standing = Measured();
        // The lower heel stands higher by the heightChange of the shoe, so the rest after
        // subtracting it is close to that of a bare foot.
        Assert.InRange(LowerHeel(avatar) - avatar.shoeAssetInfo!.heightChange, 0.008f, 0.02f);

        avatar.animator!.SetFloat("speed", 4);
        // Steps of 0.27 seconds catch the walk at different points of the stride; the measured
        // root height must not depend on them.
        for (var stride = 0; stride < 5; stride++)
        {
            Advance(0.27);
            Assert.Equal(standing, Measured(), 0.001f);
        }

        avatar.animator.Play("Swim");
        avatar.animator.SetBool("Swimming", true);
        Advance(1);
        Assert.Equal(standing, Measured(), 0.001f);

        // Measures in whatever pose the avatar has at that moment and returns the height given to
        // the root, once a frame has run.
        float Measured()
        {
            avatar.UpdateBodyTransform(false);
            Frames();
            return avatar.bodyBoneMap["Joint_Root"].LocalPosition.Y;
        }
    }

    [Fact]
    public void The_box_that_sizes_the_capsule_shrinks_with_the_figure()
    {
        var avatar = Put();
        var tall = avatar.bodyAssetInfo!.bodyMeshRender!.Bounds.Size.Y;
        avatar.bodyCustomize!.parameters[44].value = 0.25f;
        Frames();

        Assert.InRange(tall, 1.3f, 1.8f);
        // A slider value of 0.25 brings the box to 0.7 of its height, give or take 0.02. A box 1.6
        // high would end between 1.09 and 1.15.
        Assert.Equal(0.7f, avatar.bodyAssetInfo.bodyMeshRender.Bounds.Size.Y / tall, 0.02f);
    }

    [Fact]
    public void The_follower_measures_the_own_avatar_only_while_it_stands()
    {
        // Id 1 is also the user that Put takes by default, which makes this avatar the own one.
        DataManager.Instance.userInfo = new() { id = 1 };
        var (avatar, follower) = (Put(), new SceneObject("Follower").Add<CharacterBundingHelper>());
        Frames(3);
        follower.StartCalculate();
        var standing = follower.GetHeight();
        Assert.InRange(standing, 1.5f, 1.8f);

        // The avatar now swims, moves and turns. The follower must go along with place and
        // rotation but keep the height it measured while the avatar stood.
        avatar.animator!.Play("Swim");
        avatar.animator.SetBool("Swimming", true);
        avatar.Node.Place(new Vector3(3, 0, 2), Maths.FromAngles(new Vector3(0, 90, 0)));
        Frames(10);

        Assert.Equal(standing, follower.GetHeight(), 0.001f);
        Near(new Vector3(3, follower.GetHeight(), 2), follower.Node.Position);
        Near(avatar.Node.Rotation, follower.Node.Rotation);
    }

    [Fact]
    public void The_tilt_of_a_shoe_is_limited_does_not_add_up_and_goes_with_the_shoe()
    {
        var avatar = Put();
        // Without a graph and with the grounder at zero weight, nothing else turns the foot, so
        // the angles set below remain the basis.
        avatar.animator!.Graph = null;
        avatar.GetGrounder()!.Weight = 0;
        Frames(2);
        var (foot, heel, toes) = (avatar.bodyBoneMap["Joint_L_Foot"], avatar.bodyBoneMap["Joint_L_Heel"],
            avatar.bodyBoneMap["Joint_L_Toes"]);
        (foot.LocalAngles, heel.LocalAngles, toes.LocalAngles) = (new(25, 0, 0), new(355, 0, 0), new(350, 0, 0));
        (avatar.shoeAssetInfo!.footBoneAngle, avatar.shoeAssetInfo.toeBoneAngle) = (20, -70);
        // Five frames pass, so a tilt added anew in each would run away. The foot's 25 plus 20
        // would be 45 but stops at 30, and the toes' 350 less 70 would be 280 but stops at 310.
        Frames(5);
        Near(new(30, 5, 310), new Vector3(foot.LocalAngles.X, heel.LocalAngles.X, toes.LocalAngles.X));

        avatar.RemoveSingleUseAsset(AssetTypeKey.clothesShoes);
        Frames();
        // With the shoe gone the bones are back at exactly the angles set by hand, so the tilt
        // leaves nothing behind.
        Near(new(25, 355, 350), new Vector3(foot.LocalAngles.X, heel.LocalAngles.X, toes.LocalAngles.X));
    }

    [Fact]
    public void A_camera_inside_the_head_hides_the_avatar_until_it_leaves_or_hiding_is_switched_off()
    {
        var avatar = Put(TestAvatars.Outfit());
        var camera = new SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>();
        avatar.nearDisable = true;

        // The distances are tried in this order, and each starts from the state the last one left.
        // After hiding at 0.3 the avatar is still hidden at 0.35 and returns at 0.45.
        Assert.Equal([true, false, false, true, false], new[] { 1, 0.3f, 0.35f, 0.45f, 0.1f }.Select(ShownFrom));
        avatar.nearDisable = false;
        Assert.True(ShownFrom(0.1f));

        // One enabled renderer is enough to count as shown, so hidden means that all of them are
        // off.
        bool ShownFrom(float distance)
        {
            camera.Node.Position = avatar.bodyBoneMap["AccNode_HeadsLower"].Position + Vector3.UnitZ * distance;
            Frames();
            var meshes = new List<Renderer>();
            avatar.AllInChildren(meshes);
            return meshes.Exists(mesh => mesh.Enabled);
        }
    }

    /// <summary>
    /// With a parent scale of (2, 1, 0.5) the node gets (0.25, 0.5, 1), and the product is 0.5 on
    /// each axis, the smallest of the parent's. When an axis is nearly zero, as with 0.0005, the
    /// node keeps a scale of one.
    /// </summary>
    [Theory]
    [InlineData(2, 0.25f, 0.5f)]
    [InlineData(0.0005f, 1, 1)]
    public void An_attachment_node_undoes_the_stretch_of_its_parent(float parentX, float x, float y)
    {
        var model = Model("AccNode_Hat");
        model.LocalScale = new Vector3(parentX, 1, 0.5f);
        model.Child(0).Add<UniformScale>().UpdateScale();
        Near(new(x, y, 1), model.Child(0).LocalScale);
    }

    [Fact]
    public void Cloth_wakes_one_a_frame()
    {
        var avatar = Put();
        var hair = new SceneObject("Hair").Add<CharacterHairAssetInfo>();
        hair.clothComponents =
            [.. Enumerable.Range(0, 3).Select(_ => new SceneObject("Cloth", hair.Node).Add<ClothSheet>())];
        Frames(2);

        // The hair's cloth has to be handed to the avatar first, since EnableAllCloth is called on
        // the avatar and the count below reads its list.
        avatar.AddClothColliders(hair);
        avatar.EnableAllCloth();
        // Each frame may wake one cloth and no more, which spreads the work of starting them.
        for (var awake = 1; awake <= 3; awake++)
        {
            Frames();
            Assert.Equal(awake, avatar.clothSimulations.Count(cloth => cloth.Enabled));
        }
    }

    [Fact]
    public void The_editor_scales_a_live_table_and_restores_it()
    {
        var avatar = Put();
        var editor = avatar.Add<CustomVarDataBodyEditor>();
        // This is the entry the avatar itself uses, so the editor's changes can be read from it
        // directly.
        var table = avatar.bodyCustomize!.GetShapeParameters()!.GetCustomVarData()
            .GetCustomVarDataEntry("Source_Head")!;
        // The name has to be set before SetEntry, which looks up the entry to edit.
        editor.keyName = "Source_Head";
        editor.SetEntry();

        // Key 12 has a scale of one, so a factor of 2 shows there as 2, and Reset must bring back
        // the one.
        editor.scale = 2;
        Frames(2);
        Assert.Equal(new Vector3(2), table.data[12].scale);
        editor.Reset();
        Assert.Equal(Vector3.One, table.data[12].scale);
    }

    [Fact]
    public void An_avatar_that_only_stands_allocates_nothing()
    {
        // Hiding is on and a main camera exists, so that the check of the distance belongs to what
        // is measured. The 30 frames let first-time allocations pass.
        Put().nearDisable = true;
        new SceneObject("Camera") { Tag = "MainCamera" }.Add<Camera>().Node.Position = new Vector3(0, 1, 3);
        Frames(30);

        // Long enough for the first blink, which comes at a random moment.
        Until(() =>
        {
            // Only the current thread is counted. Until repeats the ten seconds until one stretch
            // allocates nothing, so a single late allocation is forgiven but a steady one is not.
            var before = GC.GetAllocatedBytesForCurrentThread();
            Advance(10);
            return GC.GetAllocatedBytesForCurrentThread() == before;
        });
    }
}
