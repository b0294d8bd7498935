/*
 * Follows face samples from the avatar's data source to the face that is shown, and checks the
 * bridge that captures them. The first two tests feed samples through SetFaceData and step the
 * loop; the replay test reads the driver's expression value, while the other looks at the head
 * bone. The state of the source decides whether a sample is ignored, shown live, recorded or
 * replayed. The last test drives the capture bridge instead and counts the samples it raises.
 */
using Lumo.Character;
using static Lumo.Character.FaceDetection;

namespace Lumo.Client.Tests;

public class FaceCaptureTests : StageTest
{
    /// <summary>
    /// Used both to build a sample and to read the driver, so it has to stay below the 56 values
    /// that Sample makes.
    /// </summary>
    const int Smile = 27;

    readonly LumoCharaCon _avatar;

    public FaceCaptureTests() => _avatar = PutOwn();

    FaceCatchDataSource Source => _avatar.faceDataSource!;

    float Shown => _avatar.InChildren<FaceDriver>()!.expressions[Smile].value;

    [Fact]
    public void A_performance_is_replayed_as_fast_as_it_was_given()
    {
        Source.SetFaceData(Sample(1), true);
        Steps(5);
        Assert.Equal(0, Shown);

        Source.M_FaceCatchState = FaceCatchState.produce;
        // Each value is held for 25 steps, which is the rhythm the replay has to keep: below, 24
        // steps and one more make up the same 25.
        foreach (var smile in (float[])[0.2f, 0.9f, 0.4f])
        {
            Source.SetFaceData(Sample(smile), true);
            Steps(25);
            Assert.Equal(smile, Shown, 0.02f);
        }

        for (var round = 0; round < 2; round++)
        {
            // Setting the state again starts the replay from its beginning, so the second round
            // meets 0.2 first once more. The sample of 1 given here must not show.
            Source.M_FaceCatchState = FaceCatchState.preview;
            Source.SetFaceData(Sample(1), false);
            foreach (var smile in (float[])[0.2f, 0.9f, 0.4f])
            {
                Steps(24);
                Assert.Equal(smile, Shown, 0.02f);
                Steps(1);
            }

            // After the end of the recording the last value stays, and the replay does not begin
            // anew.
            Steps(50);
            Assert.Equal(0.4f, Shown, 0.02f);
        }

        // Live again, which forgets the recording.
        Source.M_FaceCatchState = FaceCatchState.usually;
        Source.SetFaceData(Sample(0.7f), true);
        Steps(25);
        Source.M_FaceCatchState = FaceCatchState.preview;
        Steps(25);
        Assert.Equal(0.7f, Shown, 0.02f);
        Source.M_FaceCatchState = FaceCatchState.none;
        Assert.Equal(0, Shown);
    }

    [Fact]
    public void What_others_send_cannot_harm_the_face()
    {
        Source.M_FaceCatchState = FaceCatchState.usually;
        // An empty sample, one far too long with too few neck values, and one with NaN in both
        // arrays. A NaN that got through would end up in the head bone's rotation.
        BlendShapeData[] samples =
        [
            new(),
            new() { data = new float[100_000], neckData = [1] },
            new() { data = [float.NaN], neckData = [0, 0, 0, float.NaN] },
        ];
        foreach (var sample in samples)
        {
            Source.SetFaceData(sample, true);
            Steps(3);
        }

        Assert.True(float.IsFinite(_avatar.assetController!.bodyBoneMap["Joint_Head_"].Rotation.W));
    }

    [Fact]
    public void The_own_face_is_sampled_while_it_is_captured()
    {
        var (bridge, samples) = (LumoFaceCaptureBridge.Instance, new List<BlendShapeData>());
        bridge.Captured += samples.Add;
        ProduceStatusController.Instance.UseFaceCatch = true;
        Advance(1);
        Assert.Empty(samples);

        Assert.True(Finish(bridge.StartFaceCatch()));
        // Samples that came while the capture started are dropped, so the count is that of three
        // seconds: 40 to 51 means about 13 to 17 a second.
        samples.Clear();
        Advance(3);
        Assert.InRange(samples.Count, 40, 51);
        Assert.True(_avatar.InChildren<HeadDriver>()!.IsLookAtIKStarted());

        bridge.PauseFaceCatching(true);
        Assert.False(bridge.FaceCatching);
        bridge.PauseFaceCatching(false);
        Advance(1);
        Assert.True(bridge.FaceCatching);
        // Assigning a produce type ends the capture, clears the switch and puts the source back to
        // none.
        ProduceStatusController.Instance.M_ProduceType = new();
        Assert.False(bridge.FaceCatching || ProduceStatusController.Instance.UseFaceCatch);
        Assert.Equal(FaceCatchState.none, Source.M_FaceCatchState);
    }

    static BlendShapeData Sample(float smile) => new()
    {
        data = [.. Enumerable.Range(0, 56).Select(i => i == Smile ? smile : 0)],
        neckData = [0, 0, 0, 1]
    };

    static void Steps(int count)
    {
        for (var i = 0; i < count; i++) Loop.Step(Clock.StepLength);
    }
}
