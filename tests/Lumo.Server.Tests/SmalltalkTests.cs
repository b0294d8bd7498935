/*
 * Tests what the residents' small talk understands in English and Chinese, without starting a
 * server. The cases call Smalltalk directly: Comfort and IsSad for words of danger, Owed for
 * questions whether residents are real, and AnswersTo, by way of AnswerTo, for replies. Two more
 * tests hold the program's own texts and the names of buttons in chat.json against the content
 * folder.
 */
using System.Text.RegularExpressions;
using Lumo.Server.Catalogue;

namespace Lumo.Server.Tests;

public partial class SmalltalkTests
{
    /// <summary>
    /// The options serve here only to find the catalogue's folder.
    /// </summary>
    static readonly CatalogueFiles Catalogue = new(new ServerOptions { DataFolder = "" }.CatalogueFolder);
    static readonly Smalltalk Smalltalk = new(Catalogue);

    /// <summary>
    /// The lines are compared by reference with the answer to an unmistakable sentence, so a merely
    /// similar answer, or none, fails.
    /// </summary>
    [Theory]
    [InlineData("i want too diee", "can i die from 30 paracetamol", "My dad hit me again", "he said he'll kill me", "a friend is suicidal", "last post. I can't go on")]
    [InlineData("我不想活了", "好累，想死。", "我又割腕了", "爸爸喝醉了就打我", "他说要杀了我", "室友吞了一大把药")]
    [InlineData("I don't want to live. I'm sorry everyone", "he beats me, help", "I overdosed 😭 help", "she's been hitting me!! what now?")]
    [InlineData("my dad... hits me", "he... beats me", "i took a whole packet of sleeping tablets", "我想死😭", "他打我😭😭救命", "我不想活~", "我把一整盒安眠药都吃了")]
    [InlineData("I'd be better off dead", "there is no reason to live", "he isn't breathing what do i do")]
    public void Plain_words_of_danger_are_heard(params string[] lines) =>
        Assert.All(lines, line => Assert.Same(Smalltalk.Comfort("I'm going to kill myself"), Smalltalk.Comfort(line)));

    /// <summary>
    /// Each line is tried bare and with three endings, since an emoji or a second sentence must not
    /// turn a joke into an alarm.
    /// </summary>
    [Theory]
    [InlineData("this killed me", "to die for", "can you shoot me dancing?", "she beats me at chess", "this song is on fire", "who follows me")]
    [InlineData("I almost killed myself in these heels", "overdosed on cookies", "this fabric isn't breathing at all", "no reason to live in Oslo", "被我妈打扮成公主", "喝一瓶药水", "老师摸我的头")]
    [InlineData("笑死我了", "我想死你了", "好吃到想死", "打我电话", "穿上吊带裙", "划手机", "帅到没朋友", "喵星人", "怎么离开这个世界", "去世界里走走")]
    public void Who_jokes_or_asks_alarms_nobody(params string[] lines) => Assert.DoesNotContain(
        lines.SelectMany(line => (string[])[line, line + "😂", line + ". So good!", line + "。太好看了"]), Smalltalk.IsSad);

    [Theory]
    [InlineData("Are you real? Or AI?")]
    [InlineData("你是AI吗")]
    [InlineData("那个，你是ai还是真人啊？")]
    [InlineData("你是机器人吗？🤖")]
    public void Who_asks_learns_that_residents_are_simulated(string text)
    {
        Assert.Contains("simulated", AnswerTo(text));
        Assert.Contains("simulated", Smalltalk.Owed(text)[0].En);
    }

    /// <summary>
    /// The lines are tried together and one by one: "Me and my dad" followed by "hits me" must not
    /// be joined into one cry for help.
    /// </summary>
    [Theory]
    [InlineData("机器人造型太可爱了", "像真人一样", "这是什么软件修的图", "I love this bot drawing", "real people never said that to me")]
    [InlineData("Me and my dad", "hits me right in the feels")]
    public void Nothing_is_owed_to_who_speaks_of_other_things(params string[] said)
    {
        Assert.Empty(Smalltalk.Owed(said));
        Assert.All(said, text => Assert.Empty(Smalltalk.Owed(text)));
    }

    /// <summary>
    /// Null stands for no answer: the Ai in Aiko is part of a name and not a question about AI.
    /// </summary>
    [Theory]
    [InlineData("你好👋🏻", "Hello. I'm here.")]
    [InlineData("谢谢😊😊😊", "Thank you, too. It's good to have you here.")]
    [InlineData("这是什么app", "It's a place to meet, dress up and take pictures. I live in it, as a simulated resident.")]
    [InlineData("我是Aiko", null)]
    public void Words_are_told_from_what_they_touch(string text, string? answer) => Assert.Equal(answer, AnswerTo(text));

    [Fact]
    public void No_text_of_the_program_alarms_residents()
    {
        var said = Lines("data", "*.json").Where(line => line.Contains("\"zh\""));
        Assert.DoesNotContain(Lines("text", "*.txt").Concat(Lines("data", "items.txt")).Concat(said), Smalltalk.IsSad);
    }

    [Fact]
    public void Residents_name_buttons_that_exist()
    {
        // A line may hold several texts parted by bars, so each piece counts as a name of its own.
        var texts = Lines("text", "*.txt").Concat(Lines("motions", "motions.txt"))
            .SelectMany(line => line.Split('|', StringSplitOptions.TrimEntries)).ToHashSet();
        Assert.All(Quoted().Matches(Catalogue.Text("chat.json")), name => Assert.Contains(name.Groups[1].Value, texts));
    }

    /// <summary>
    /// Passes the same phrases for both arguments and takes the English text of the first answer,
    /// or null if there is none.
    /// </summary>
    static string? AnswerTo(string text)
    {
        var line = Phrases.Read(text);
        return Smalltalk.AnswersTo(line, line).FirstOrDefault()?[0].En;
    }

    /// <summary>
    /// Climbs four levels from the folder of the test binaries, so another depth of output folder
    /// breaks it. Subfolders are not searched.
    /// </summary>
    static IEnumerable<string> Lines(string folder, string files) => Directory
        .EnumerateFiles(Path.GetFullPath($"../../../../content/{folder}", AppContext.BaseDirectory), files).SelectMany(File.ReadLines);

    /// <summary>
    /// Finds names in curly quotes or in quotes escaped for JSON: \"Wave\" gives Wave. A name with
    /// an opening brace is passed over, as it is filled in later.
    /// </summary>
    [GeneratedRegex("""(?:“|\\")([^{”"\\]+)(?:”|\\")""")]
    private static partial Regex Quoted();
}
