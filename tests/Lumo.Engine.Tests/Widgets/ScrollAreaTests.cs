/*
 * Drags, flings and turns the wheel over scroll areas whose view is 1000 x 1000, then compares
 * their offset. Offsets grow as the content moves up or to the left, and Normalized.Y runs the
 * other way, from 1 at the start to 0 at the end. Time passes only through the helpers, so a test
 * decides how long a glide lasts before it looks.
 */
namespace Lumo.Engine.Tests.Widgets;

public class ScrollAreaTests : WidgetTest
{
    [Fact]
    public void A_fling_goes_on_and_a_press_catches_it_without_a_click()
    {
        var area = NewArea(1000, 10000);
        NewButton("cell", 0, 0, 10000, area.Content);
        Drag(500, 100, 0, 400);
        Assert.Equal(400, area.Offset.Y, 0.01);
        Release();
        Advance(0.3);
        Assert.InRange(area.Offset.Y, 800, 1100);

        Tap(500, 500);
        Assert.False(area.Moving);
        // Covers the drag too: neither it nor the tap that stopped the fling may click the cell
        // under the finger.
        AssertHeard("");
        Tap(500, 500);
        AssertHeard("cell");
    }

    [Fact]
    public void A_finger_that_rested_leaves_it_standing()
    {
        var area = NewArea(1000, 10000);
        Drag(500, 100, 0, 400);
        // The finger is still down here, so its speed is forgotten before the release.
        Advance(0.2);
        Release();
        Advance(1);
        Assert.Equal(400, area.Offset.Y, 1.0);
    }

    [Theory]
    [InlineData(ScrollLimit.Elastic, -248, 0)]
    [InlineData(ScrollLimit.Clamped, 0, 0)]
    [InlineData(ScrollLimit.Free, -600, -600)]
    public void Beyond_the_start(ScrollLimit limit, float pulled, float afterwards)
    {
        var area = NewArea(1000, 3000);
        (area.Limit, area.Inertia) = (limit, false);
        // Inertia is off, so after the release only the limit can move the content: Elastic gives
        // way by 248 of the 600 and springs back, Free stays where it was left.
        Drag(500, 900, 0, -600);
        Assert.Equal(pulled, area.Offset.Y, 1.0);
        Release();
        Advance(1);
        Assert.Equal(afterwards, area.Offset.Y, 0.01);
        Assert.False(area.Moving);
    }

    [Theory]
    [InlineData(-200, 50, 200, 0)]
    [InlineData(-50, 200, 0, 200)]
    public void A_drag_goes_to_the_area_of_its_direction(float byX, float byY, float innerX, float outerY)
    {
        var outer = NewArea(1000, 3000);
        var inner = NewArea(3000, 1000, outer.Content);
        // Lifts the inner area to the top of the 3000 high content, the part in view, so that the
        // finger at 500, 500 is over both areas.
        inner.Rect.AnchoredPosition = new Vector2(0, 2000);
        Drag(500, 500, byX, byY);
        Assert.Equal((new Vector2(innerX, 0), new Vector2(0, outerY)), (inner.Offset, outer.Offset));
    }

    [Fact]
    public void The_wheel_glides_and_stops_at_the_end_without_pinching()
    {
        var area = NewArea(1000, 1600);
        Turn(-2);
        Assert.Equal(480, area.Offset.Y, 0.01);
        // A notch is worth 240, so this would lead to 960, but 1600 of content in a view of 1000
        // leaves only 600.
        Turn(-2);
        Assert.Equal(0, area.Normalized.Y, 0.0001);
        Input.Wheel(new Vector2(500, 500), -Vector2.UnitY);
        Frames();
        Assert.Equal(0, Input.TouchCount);
    }

    [Theory]
    [InlineData(200, 240)]
    [InlineData(1000, 0)]
    public void The_wheel_moves_a_row_but_turns_no_pages(float childWidth, float expected)
    {
        var row = NewArea(3000, 1000);
        // A child as wide as the view makes the row one of pages, which the wheel leaves alone.
        Box(0, 0, childWidth, 1000, row.Content);
        Turn(-1);
        Assert.Equal(expected, row.Offset.X, 0.01);
    }

    [Fact]
    public void It_tells_of_the_first_layout_of_jumps_and_of_new_sizes_only()
    {
        var area = NewArea(1000, 3000);
        area.Moved.Add(at => Heard.Add($"{at.Y:0.00}"));
        Frames(3);
        area.Normalized = new Vector2(0, 0.5f);
        Frames(3);
        // The offset stays at 1000 while the way to go grows from 2000 to 4000, so a quarter is
        // behind and 0.75 is told.
        area.Content.SetSize(Axis.Vertical, 5000);
        Frames(3);
        AssertHeard("1.00, 0.50, 0.75");
    }

    static void Turn(float notches)
    {
        Input.Wheel(new Vector2(500, 500), new Vector2(0, notches));
        Advance(1);
    }
}
