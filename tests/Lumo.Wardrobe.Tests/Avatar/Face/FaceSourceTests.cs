using Lumo.Character;

namespace Lumo.Client.Tests;

public class FaceSourceTests : ClientTest
{
    static LumoFaceCaptureWebCamAgent StartAgent(params string[] cameras)
    {
        CameraFeed.Devices = [.. cameras.Select(name => new FeedDevice(name, name.Contains("front"), [],
            (_, _, _) => new StillCamera()))];
        LumoFaceCaptureWebCamAgent.Init();
        var agent = LumoFaceCaptureWebCamAgent.instance!;
        var routine = agent.Run(agent.StartFaceCatching());
        Until(() => !routine.Running);
        Frames(2);
        return agent;
    }

    [Theory]
    [InlineData("back,Remote front,front", "front")]
    [InlineData("back,Remote front", "Remote front")]
    [InlineData("back,other", "back")]
    public void The_agent_prefers_a_front_camera_of_this_machine_and_frames_the_face(string cameras, string chosen)
    {
        var agent = StartAgent(cameras.Split(','));
        var frame = SceneObject.Find("headFrame")!.Rect;
        Picture("face-preview");

        Assert.Equal((chosen, true, 56), (agent.currentDeviceName, agent.IsPreviewing, agent.GetExpressions().Length));
        Assert.Equal((new Vector2(280, 960), 96), (frame.SizeDelta, MathF.Round(frame.AnchoredPosition.Y)));

        agent.StopCamera();
        Assert.False(agent.IsPreviewing || Faces.Source.Tracking);
    }

    [Fact]
    public void Without_a_camera_or_permission_nothing_starts()
    {
        Assert.False(StartAgent().IsPreviewing);
        ExpectLogged("No Camera detected!");

        Settings.Set("permission.android.permission.CAMERA", "denied");
        Assert.Null(StartAgent("front").currentDeviceName);
    }

    [Fact]
    public void A_recording_plays_round_and_round_once_it_can_be_read()
    {
        Settings.Set("face.source", Folder["face.json"]);
        Assert.False(Faces.Source.Start());
        ExpectLogged("cannot be read");

        File.WriteAllText(Folder["face.json"],
            """[{"time": 0, "data": [1]}, {"time": 0.2, "data": [2]}, {"time": 0.4, "data": [2]}]""");
        Assert.True(Faces.Source.Start());
        foreach (var (seconds, weight) in new[] { (0.1, 1), (0.2, 2), (0.2, 1) })
        {
            Advance(seconds);
            Assert.True(Faces.Source.Read(out var face));
            Assert.Equal((weight, Quaternion.Identity), (face.Weights[0], face.Head));
            Assert.False(Faces.Source.Read(out _));
        }
    }

    sealed class StillCamera : CameraFeed
    {
        public override Texture Picture { get; } = Texture.FromPixels(1, 1, [90, 110, 140, 255]);

        public override bool NewFrame => true;

        public override void Close() => EngineObject.Destroy(Picture);
    }
}
