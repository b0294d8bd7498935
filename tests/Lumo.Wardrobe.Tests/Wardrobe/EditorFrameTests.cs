/*
 * Checks how cells, the shared SliderControl and the avatar keep in step while an editor is open,
 * and that editors survive without an avatar. Tapping a cell makes its slider
 * SliderControl.currentSlider, and moving that slider writes to BodyValues.
 */
using Lumo.App.Panel;

namespace Lumo.Client.Tests;

public class EditorFrameTests : EditorTest
{
    [Fact]
    public void A_cell_opens_its_slider_and_the_avatar_follows_in_the_same_frame()
    {
        Open<ArmPanel>();
        Picture("arm");
        Play("tap text \"Hand size\"\nwait SliderControl\npicture arm-slider");
        var slider = SliderControl.currentSlider!;
        // Opening a slider alone must not count as a change.
        Assert.False(Avatar.configChanged);

        // The first drag runs up to the maximum. The second is twice as long, as it has to cross
        // the whole range down to the minimum. The label shows hundredths as whole numbers, so 0.5
        // reads "50".
        foreach (var (way, end) in new[] { (600, slider._slider.Max), (-1200, slider._slider.Min) })
        {
            Play($"drag SliderControl/handle by 0 {way}");
            Assert.Equal((end, $"{end * 100:F0}"), (BodyValues[57], slider.num.Text));
            Picture($"arm-hands-{way}");
        }

        Assert.True(Avatar.configChanged);
        Play("tap fullButton\nwait gone sidePanel\nwait gone SliderControl\npicture arm-full\ntap 300 900");
        Play("wait SliderControl\ntap fullButton\nwait gone SliderControl");
        // In the full view the back key brings the slider back instead of closing the editor; the
        // next tap on Elbow relies on that.
        Panels.OnBackKeyPressed();
        Play("wait SliderControl\ntap text Elbow\nwait SliderControl");
        Assert.Equal("Elbow", Assert.Single(Marked).sliderText.Text);
        Play("tap text Elbow\nwait gone SliderControl");
        Assert.Empty(Marked);
    }

    [Fact]
    public void Without_an_avatar_every_editor_still_opens_and_closes()
    {
        Avatars.DestroyPlayer(Avatars.GetController()!.UserId);
        // Editors are found by reflection, so a new one in this assembly is tested without being
        // listed. BodyPanel is left out because it is the menu to which each of the others must
        // return.
        var editors = typeof(EditorPanel).Assembly.GetTypes()
            .Where(type => type.IsSubclassOf(typeof(EditorPanel)) && !type.IsAbstract && type != typeof(BodyPanel));
        foreach (var editor in editors)
        {
            Assert.True(Panels.PushPanel(editor.Name));
            Until(() => !Panels.PanelChanging);
            Play("tap exitButton");
            Top<BodyPanel>();
        }
    }

    static IEnumerable<SliderChangeButton> Marked
    {
        get
        {
            var cells = new List<SliderChangeButton>();
            Panels.GetCurrentPanel()!.AllInChildren(cells);
            return cells.Where(cell => cell.selectedMark.Object.Active);
        }
    }
}
