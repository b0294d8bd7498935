/*
 * Feeds two fingers into the touch manager and records which gesture it reports: orbit, move or
 * zoom. The constructor sets up the camera, the callbacks and both touches before a first frame
 * runs. Each Move then shifts the fingers and runs frames, so the order of the moves matters.
 */
namespace Lumo.Client.Tests;

public class TouchManagerTests : EngineTest
{
    readonly List<string> _heard = [];
    Vector2 _first = new(400, 1000), _second = new(700, 1000);

    public TouchManagerTests()
    {
        new SceneObject("camera") { Tag = "MainCamera" }.Add<Camera>();
        Touches.revolutionCallback += delta => _heard.Add($"orbit {delta.X:0.##} {delta.Y:0.##}");
        Touches.moveCallback += delta => _heard.Add($"move {delta.X} {delta.Y}");
        Touches.zoomCallback += delta => _heard.Add($"zoom {delta:0.00}");
        Input.Feed(TouchPhase.Began, _first, 0);
        Input.Feed(TouchPhase.Began, _second, 1);
        Frames();
    }

    static TouchManager Touches => TouchManager.Instance;

    [Fact]
    public void Two_fingers_zoom_softly_move_or_do_nothing()
    {
        // Spreading by 20 twice gives 3.55, then 6.78, because zoom is smoothed. A spread of 3 is
        // ignored, and the pinch starts afresh at -3.55. Moves at right angles report nothing;
        // parallel ones averaging 10 report 5.
        Move(new(-10, 0), new(10, 0));
        Move(new(-10, 0), new(10, 0));
        Move(new(-1.5f, 0), new(1.5f, 0));
        Move(new(10, 0), new(-10, 0));
        Move(new(10, 0), new(0, 10));
        Move(new(0, 8), new(0, 12));
        Assert.Equal(["zoom 3.55", "zoom 6.78", "zoom -3.55", "move 0 5"], _heard);
    }

    /// <summary>
    /// The finger that isn't on the stick orbits at 0.6 of its movement, even with the time scale
    /// at 0.
    /// </summary>
    [Theory]
    [InlineData(0, 1, "orbit 0 12")]
    [InlineData(1, 1, "orbit 6 0")]
    [InlineData(1, 0, "orbit 6 0")]
    public void Beside_a_stick_the_other_finger_orbits(int stick, float timeScale, string heard)
    {
        Clock.Scale = timeScale;
        Touches.SetUseStick(true, stick);
        Move(new(10, 0), new(0, 20));
        Assert.Equal([heard], _heard);
    }

    [Fact]
    public void A_selection_silences_it_and_switched_off_it_reports_zeros()
    {
        Ui.Select(new SceneObject("field", rect: true).Add<Selectable>().Object);
        Move(new(10, 0), new(10, 0));
        Touches.IsUse = false;
        Move(new(10, 0), new(10, 0));
        Assert.Equal(["orbit 0 0", "move 0 0", "zoom 0.00"], _heard);
    }

    void Move(Vector2 first, Vector2 second)
    {
        Input.Feed(TouchPhase.Moved, _first += first, 0);
        Input.Feed(TouchPhase.Moved, _second += second, 1);
        Frames();
    }
}
