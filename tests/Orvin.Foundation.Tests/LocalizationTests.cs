/*
 * Checks how the language is picked from the device, how texts are looked up and filled in, and
 * how a change reaches subscribers and labels. Each test calls Start itself, some with a device
 * locale or with files written beforehand. Text passes through lookup, argument formatting and
 * then the replacement of global $name$ marks, and several tests depend on that order. Locale and
 * the manager show the same state, so a change made through one is read through the other.
 */
using Orvin.Framework.Localization;
using Orvin.Framework.Localization.UI;

namespace Orvin.Foundation.Tests;

public class LocalizationTests : ContextTest
{
    static LocalizationManager Manager => LocalizationManager.Instance;

    /// <summary>
    /// The reported language and the text can differ: Vietnamese is recognised and kept as the
    /// language, while its text comes from the Chinese default. Encoding suffixes and both
    /// separators are accepted, and an empty locale gives Unknown.
    /// </summary>
    [Theory]
    [InlineData("en_US.UTF-8", LanguageCode.English, "Hello")]
    [InlineData("zh", LanguageCode.Chinese, "你好")]
    [InlineData("zh-CN", LanguageCode.ChineseSimplified, "你好")]
    [InlineData("zh-Hant-TW", LanguageCode.ChineseTraditional, "你好")]
    [InlineData("vi", LanguageCode.Vietnamese, "你好")]
    [InlineData("", LanguageCode.Unknown, "你好")]
    public void The_device_chooses_the_first_language_and_unlisted_ones_read_as_the_default(
        string device, LanguageCode language, string text)
    {
        Start(device);
        Assert.Equal((language, text), (Locale.Language, Locale.GetText("hello")));
    }

    [Fact]
    public void Arguments_are_filled_in_and_never_read_as_formats()
    {
        Start();
        // This is 2^53 + 1, which a double can't hold; a detour through floating point would print
        // a number ending in 992.
        Assert.Equal("9007199254740993 likes", Locale.GetText("likes", 9007199254740993));
        // The inserted "{1}" is not scanned again, so text from a user can't act as a placeholder.
        Assert.Equal("{1} likes", Locale.GetText("likes", "{1}"));
        Assert.Equal(" likes", Locale.GetText("likes", (string?)null));
        // Without arguments the formatting is skipped and the placeholder stays visible.
        Assert.Equal("{0} likes", Locale.GetText("likes"));
        Assert.Equal("ba", Locale.GetText("swap", "a", "b"));
        // The 7 is padded to four characters, 1.26 is rounded to one decimal, and the outer braces
        // are literal.
        Assert.Equal("{   7|1.3}", Locale.GetText("wide", 7, 1.26f));
        Assert.Equal("87654321", Locale.GetText("eight", 1, 2, 3, 4, 5, 6, 7, 8));
        Assert.Equal("Hello", Locale.GetText("hello", "unused"));
    }

    [Fact]
    public void A_text_costs_no_more_than_its_result()
    {
        Start();
        // With a global value set, the measurement also covers the search for marks.
        Manager.SetGlobalValue("app", "Lumo");
        Assert.Equal(0, AllocatedOver(10, () => Locale.GetText("hello")));
        // "5 likes" has 7 characters, which take 22 + 14 = 36 bytes on a 64-bit runtime, rounded
        // up to 40. Boxing the number or building an intermediate string would exceed the limit.
        Assert.InRange(AllocatedOver(10, () => Locale.GetText("likes", 5)), 1, 10 * 40);
    }

    [Fact]
    public void A_missing_key_is_empty_with_one_warning()
    {
        Start();
        // Keys are case-sensitive: "hello" exists and "Hello" does not. HasKey doesn't warn, so
        // the single warning below belongs to GetText.
        Assert.False(Manager.HasKey("Hello"));
        Assert.True(Manager.HasKey("blank"));
        Assert.Equal("", Locale.GetText("Hello", 1));
        Assert.Single(Logged,
            "<color=yellow>[Orvin.Framework.Localization.LocalizationManager]</color>Cant Find the locale text:Hello");
    }

    [Fact]
    public void Global_values_apply_after_formatting_in_the_order_they_were_first_set()
    {
        Start();
        Manager.SetGlobalValue("app", "old");
        Manager.SetGlobalValue("maker", "us of $app$");
        // Setting app again changes its value but keeps its place before maker. The mark inside
        // maker's value therefore stays, because the step for app is already over.
        Manager.SetGlobalValue("app", "Lumo");
        Assert.Equal("Lumo by us of $app$, Lumo $unset$", Locale.GetText("marks"));
        Assert.Equal("Lumo likes", Locale.GetText("likes", "$app$"));

        // The reverse case: app comes first and brings in $maker$, which the later step for maker
        // fills.
        Manager.SetGlobalValue("app", "$maker$");
        Manager.SetGlobalValue("maker", "Orvin");
        Manager.SetLanguage(LanguageCode.Chinese);
        Assert.Equal("Orvin！", Locale.GetText("marks"));
    }

    [Fact]
    public void Only_a_successful_change_is_announced_and_to_every_subscriber()
    {
        Start();
        var heard = new List<string>();
        // Subscribed first, so the second handler hears a change only if this exception is caught
        // for each subscriber.
        Manager.OnLanguageChangeEvent += _ => throw new InvalidOperationException("bad subscriber");
        // Reading a text inside the handler proves that the new table is in place before the
        // announcement.
        Manager.OnLanguageChangeEvent += language => heard.Add($"{language} {Locale.GetText("hello")}");

        Assert.False(Manager.SetLanguage(LanguageCode.English));
        Assert.True(Manager.SetLanguage(LanguageCode.Chinese));
        // An empty table makes the change fail, but the language has moved to English by then and
        // its texts are empty. Hence the return to Chinese counts as a change and is announced.
        Folder.Write("data/Configs/Localization/English.bytes", "");
        Assert.False(Manager.SetLanguage(LanguageCode.English));
        Assert.Equal((LanguageCode.English, ""), (Locale.Language, Locale.GetText("hello")));
        Assert.True(Manager.SetLanguage(LanguageCode.Chinese));

        Assert.Equal(["Chinese 你好", "Chinese 你好"], heard);
        ExpectLogged("bad subscriber");
        ExpectLogged("Cant Find  LocaleConfig:English");
    }

    [Fact]
    public void A_language_chosen_before_the_initialisation_is_the_one_loaded()
    {
        Start();
        var manager = new LocalizationManager();
        Assert.True(manager.SetLanguage(LanguageCode.Chinese));
        // Choosing a language before Init only records it; Init then loads that one.
        Assert.False(manager.HasKey("hello"));

        manager.Init();
        Assert.Equal("你好", manager.GetText("hello"));
    }

    [Fact]
    public void Labels_of_templates_follow_the_language_while_they_show()
    {
        Folder.Write("content/resources/Screen.xml", """
            <Column>
              <Label Name="plain" Key="hello"/><Rich Name="rich" Key="hello"/>
              <Label Name="hidden" Key="hello"/><Label Name="blank" Key="blank" Text="-"/>
            </Column>
            """);
        Start();
        UILocaleText.RegisterShorthand();
        var template = Assets.Load<SceneObject>("Screen")!;
        // A copy that has come and gone must not disturb the template or the copies made after it.
        EngineObject.DestroyNow(EngineObject.Copy(template));
        var screen = EngineObject.Copy(template).Node;
        var hidden = screen.Find("hidden")!.Object;
        string Shown() =>
            string.Join(' ', Enumerable.Range(0, screen.Count).Select(i => screen.Child(i).Get<TextGraphic>()!.Text));

        Assert.Equal("Hello Hello Hello -", Shown());
        // Switching on and off again checks that the label stops listening each time it is hidden.
        // It keeps "Hello" through the change and catches up when it is shown again.
        hidden.Active = false;
        hidden.Active = true;
        hidden.Active = false;
        Manager.SetLanguage(LanguageCode.Chinese);
        Assert.Equal("你好 你好 Hello 空", Shown());
        hidden.Active = true;
        Assert.Equal("你好 你好 你好 空", Shown());
    }
}
