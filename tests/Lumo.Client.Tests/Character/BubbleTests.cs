using Lumo.App.Command;
using Lumo.Character;

namespace Lumo.Client.Tests;

public class BubbleTests : StageTest
{
    const int Friend = 2;

    [Fact]
    public void Dots_run_over_who_is_typing_until_the_words_come()
    {
        CommandManager.Instance.Init();
        TestAvatars.Put(Friend);
        Assert.Null(Shown());

        Run($"character_prepare_speak\t{Friend}\tTrue");
        Assert.Equal(".", Shown());
        Advance(0.6);
        Assert.Equal("..", Shown());

        Run($"character_speak\t{Friend}\t你好 you");
        Assert.Equal("你好 you", Shown());
        Advance(0.6);
        Assert.Equal("你好 you", Shown());

        Run($"character_prepare_speak\t{Friend}\tTrue");
        Assert.Equal("你好 you.", Shown());
        Run($"character_prepare_speak\t{Friend}\tFalse");
        Assert.Equal("你好 you", Shown());
    }

    /// <summary>Two people stand behind each other, as the camera sees them, and then side by side.</summary>
    [Fact]
    public void A_name_gives_way_to_who_stands_before_it_and_to_what_others_say()
    {
        const int Near = 3;
        var (far, near) = (TestAvatars.Put(Friend), TestAvatars.Put(Near));
        var (camera, marks) = (Camera.Main!.Node, CharacterBubbleManager.Instance);
        Lens.Get<CameraBrain>()!.Enabled = false;
        Lens.Fov = 60;
        camera.Place(new Vector3(0, 1.4f, 6), Maths.FromAngles(new Vector3(0, 180, 0)));
        far.Node.Position = new Vector3(0, 0, -4);
        marks.ShowName(Friend, "Noa");
        marks.ShowName(Near, "Mira");
        Advance(1);
        Assert.Equal((0, 1), Alphas());

        near.Node.Position = new Vector3(1.2f, 0, 0);
        Advance(1);
        Assert.Equal((1, 1), Alphas());

        marks.Speak(Friend, "A long line that reaches over the head of whoever stands beside the one who says it");
        near.Node.Position = new Vector3(0.6f, 0.55f, -4);
        Advance(1);
        Assert.Equal((1, 0), Alphas());
        marks.arrowID = Near;
        Advance(1);
        Assert.Equal((1, 1), Alphas());

        (float, float) Alphas() => (AlphaOf(far), AlphaOf(near));

        static float AlphaOf(LumoCharaCon avatar)
        {
            var marks = SceneObject.Find("TrackRoot")!.Node;
            return Enumerable.Range(0, marks.Count).Select(index => marks.Child(index).Object)
                .Single(mark => mark.Get<CharacterNameSticker>().OrNull()?.M_Character == avatar).Get<UiGroup>()!.Alpha;
        }
    }

    static string? Shown() => SceneObject.First<CharacterSpeakSticker>().OrNull()?.text.Text;

    static void Run(string line) => Assert.Equal(1, Finish(CommandManager.Instance.CommandParser(line)).resultCode);
}
