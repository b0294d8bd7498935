/*
 * Checks general scene utilities: pausable coroutines, child lookup and removal, rectangle
 * geometry, a pad of operating keys, a trailing bone chain, layered meshes and a house that shows
 * one side. The expected values follow from simple inputs such as unit vectors and whole seconds.
 * Several tests depend on the order of calls and on the frames between them, because the
 * components act once a frame.
 */
using System.Collections;
using Lumo.App.Tool;
using Utilities;

namespace Lumo.Client.Tests;

public class SceneToolTests : EngineTest
{
    readonly SceneObject _root = new("root", rect: true);

    [Fact]
    public void A_pause_holds_the_next_step_and_a_restart_abandons_the_wait()
    {
        var steps = 0;
        IEnumerator Steps()
        {
            while (++steps < 4) yield return Yield.Seconds(1);
        }

        var routine = _root.Add<NewBehaviourScript>().StartCustomeCoroutine(Steps());
        routine.Paused();
        Advance(3);
        // The first step has run and asked for one second. Three seconds pass, yet the count stays
        // at 1 because the routine is paused.
        Assert.Equal(1, steps);
        routine.Resume();
        Advance(0.5);
        routine.Stop();
        routine.Resume();
        // Half a second after resuming, the second step has run, so the time spent paused counted
        // towards the first wait. Resume has no effect once the routine is stopped.
        Assert.Equal((2, CoroutineState.Stop), (steps, routine.State));
        // Restart goes on with the same enumerator and drops the pending wait: step 3 runs at
        // once. Its own wait ends between 0.9 and 1.1 seconds, when step 4 ends the loop and the
        // state becomes Stop.
        routine.Restart();
        Advance(0.9);
        Assert.Equal(3, steps);
        Advance(0.2);
        Assert.Equal((4, CoroutineState.Stop), (steps, routine.State));
        Assert.Throws<InvalidOperationException>(new ActionQueueRoutine().DoSync);
    }

    [Fact]
    public void Children_are_found_by_path_and_depth_and_removed_at_once_or_at_the_end_of_the_frame()
    {
        var leaf = new SceneObject("leaf", new SceneObject("branch", _root.Node).Node);
        // Leading and doubled slashes in a path are skipped, while a missing first part gives
        // null.
        Assert.Same(leaf, SceneObjectUtil.GetChildByName(_root, "/branch//leaf"));
        Assert.Null(SceneObjectUtil.GetChildByName(_root, "missing/leaf"));
        // Depth 0 covers the direct children, so the leaf below the branch is first found at depth
        // 1.
        Assert.Null(SceneObjectUtil.FindDeepChild(_root.Node, "leaf", 0));
        Assert.Same(leaf.Node, SceneObjectUtil.FindDeepChild(_root.Node, "leaf", 1));

        _ = new SceneObject("second", _root.Node);
        SceneObjectUtil.DestroySceneObjectChildren(_root);
        // The branch and the second child are still counted, because this removal takes effect at
        // the end of the frame. RemoveAllChildren empties the node at once.
        Assert.Equal(2, _root.Node.Count);
        SceneObjectUtil.RemoveAllChildren(_root);
        Assert.Equal(0, _root.Node.Count);
    }

    [Fact]
    public void A_line_leaves_a_rectangle_through_the_edge_it_meets()
    {
        _root.Rect.SizeDelta = new Vector2(400, 800);
        var rect = RectTransformUtil.CreateRectChild(_root.Rect, "box");
        // Half of 400 and a quarter of 800 give a box of 200 by 200, with edges 100 from its
        // centre.
        RectTransformUtil.SetSize(rect, new Vector2(0.5f, 0.25f), isPercent: true);
        Assert.Equal(new Vector3(200, 200, 0), RectTransformUtil.GetRectBounds(rect).Size);

        Assert.True(RectTransformUtil.LineRectInterSection(
            default, new Vector2(-200, 100), rect, out var point, out var border));
        // The line to (-200, 100) reaches the left edge at x = -100, halfway along, hence y = 50.
        // The border is an axis without a sign: X for the left edge, Y for the bottom one.
        Assert.Equal((new Vector2(-100, 50), Vector2.UnitX), (point, border));
        Assert.True(RectTransformUtil.LineRectInterSection(default, new Vector2(0, -100), rect, out _, out border));
        Assert.Equal(Vector2.UnitY, border);
        // The end (99, 99) lies inside the box, so no edge is crossed.
        Assert.False(RectTransformUtil.LineRectInterSection(default, new Vector2(99, 99), rect, out _, out _));
    }

    [Fact]
    public void The_pad_reports_start_moving_and_end()
    {
        List<string> heard = [];
        var pad = _root.Add<LocationOperateGroup>();
        OperateBase Key() => new SceneObject("key", _root.Node).Add<OperateBase>();
        OperateBase right = pad.xPositiveBtn = Key(), left = pad.xNegativeBtn = Key(), tilt = pad.xRotate = Key();
        pad.RegisterChangeCall(data => heard.Add($"{data.status} {data.positionOff.X} {data.angleOff.X}"));

        right.operating = 1;
        Frames(2);
        // Left cancels right, which stays pressed, so the offset becomes 0. End is reported once
        // although three frames run.
        left.operating = 1;
        Frames(3);
        tilt.operating = 1;
        Frames();
        // Deactivating the key must end its operation, though its operating value is left at 1.
        tilt.Object.Active = false;
        Frames(3);
        Assert.Equal(["Start 1 0", "Moving 1 0", "End 0 0", "Start 0 -1", "End 0 0"], heard);
    }

    [Fact]
    public void A_chain_lags_within_its_radius_and_comes_to_rest()
    {
        var (root, bone) = (new SceneObject("hips").Node, new SceneObject("tail").Node);
        var segment = new PFSC_DynamicChain.Node { Length = 1, lRigidTM = Matrix4x4.CreateTranslation(0, 1, 0) };
        var chain = root.Add<PFSC_DynamicChain>();
        (chain.Root, chain.Nodes, chain.Hierarchy, chain.Tension) = (root, [segment], [bone], 0);
        // Lets the chain settle at the starting place, so that the jump of the root is what it
        // lags behind.
        Frames(4);
        root.Position = Vector3.UnitX;
        Advance(5);
        // Without tension the tip rests 0.1 behind the root's new x of 1. Over a length of 1 this
        // gives the bone a slope of -0.1, and tension later pulls it straight.
        Assert.Equal(0.9f, segment.Effector.X, 4);
        Assert.Equal(-0.1f, bone.Forward.X / bone.Forward.Z, 3);
        Assert.Equal(new Vector3(1, 1, 0), bone.Position);

        chain.Tension = 2;
        Advance(10);
        Assert.Equal(0, bone.Forward.X, 3);
    }

    [Fact]
    public void Fur_and_clouds_are_stacked_in_even_steps()
    {
        var fur = new SceneObject("fur").Add<MeshRenderer>().Add<FurGenerator>();
        fur.mesh = new Mesh { Vertices = [default], Normals = [Vector3.UnitY] };
        (fur.m_LayerCount, fur.furLength, fur.gravityStrength) = (4, 1, 0);
        Frames();
        // Layer i of 4 lies at i / 4 of the length, scaled by 0.01: layer 1 is at 0.0025. The
        // second UV set carries the unscaled fraction, 0.25.
        Assert.Equal([0, 0.0025, 0.005, 0.0075], fur.mesh.Vertices.Select(vertex => Math.Round(vertex.Y, 5)));
        Assert.Equal([0, 0.25f, 0.5f, 0.75f], fur.mesh.Uv2.Select(uv => uv.Y));

        var clouds = new SceneObject("clouds").Add<CloudsVolume1>();
        Frames();
        // The 100 places form two runs of 50 heights, each falling from 125 to -120 in steps of 5.
        Assert.Equal(Enumerable.Range(0, 100).Select(i => 125f - i % 50 * 5),
            clouds.Get<MeshList>()!.Places.Select(place => place.Translation.Y));
    }

    [Fact]
    public void A_house_shows_the_side_its_visitors_are_on_once_the_door_is_shut()
    {
        var house = _root.Add<InOutDisplay>();
        (house.inDisplay, house.outDisplay) = (new SceneObject("in"), new SceneObject("out"));
        house.inAddTrigger(2);
        house.inAddTrigger(-1);
        house.dooropen(true);
        // The arguments now add up to 2 - 1 - 1 = 0, but the inside stays visible until displaySet
        // chooses again.
        house.inAddTrigger(-1);
        Assert.Equal((true, false), (house.inDisplay.Active, house.outDisplay.Active));
        house.displaySet();
        Assert.Equal((false, true), (house.inDisplay.Active, house.outDisplay.Active));
    }
}
