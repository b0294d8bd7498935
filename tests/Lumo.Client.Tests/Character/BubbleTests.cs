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

    static string? Shown() => SceneObject.First<CharacterSpeakSticker>().OrNull()?.text.Text;

    static void Run(string line) => Assert.Equal(1, Finish(CommandManager.Instance.CommandParser(line)).resultCode);
}
