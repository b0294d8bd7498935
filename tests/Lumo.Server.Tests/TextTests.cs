/*
 * Checks what UserText makes of the text players write: Clean strips markup and limits length,
 * Name refuses unfit names, Blocked finds forbidden words, and Key is equal for names that look
 * alike. Clean and Key are static, while Name and Blocked need the shared instance, which reads
 * the catalogue folder. A refusal is a thrown Refusal, told apart by its Name.
 */
using System.Globalization;
using Lumo.Server.Catalogue;
using Lumo.Server.Http;
using SkiaSharp;

namespace Lumo.Server.Tests;

public class TextTests
{
    static readonly string Catalogue = new ServerOptions { DataFolder = "" }.CatalogueFolder;
    static readonly UserText Texts = new(new CatalogueFiles(Catalogue));

    [Theory]
    [InlineData("  <color=red>hi</color> ", "hi")]
    [InlineData("<<b>size=999>big", "big")]
    [InlineData("<\u0001#f00>red", "red")]
    [InlineData("a < b > c <3", "a < b > c <3")]
    [InlineData("x <y and a> b", "x <y and a> b")]
    [InlineData("<font=My Own>big", "big")]
    [InlineData("two\r\nlines\u202E", "two\nlines")]
    public void Markup_and_control_characters_go(string written, string kept) =>
        Assert.Equal(kept, UserText.Clean(written, 20));

    [Fact]
    public void Nested_tags_cost_no_time()
    {
        // Taking out the innermost tag brings the next one together, 40,000 times over. The text
        // has 120,000 characters, which makes the budget below 12 MB; a fresh copy for each tag
        // would run to gigabytes.
        const int depth = 40_000;
        var nested = new string('<', depth) + string.Concat(Enumerable.Repeat("b>", depth));
        var before = GC.GetAllocatedBytesForCurrentThread();
        Assert.Equal("", UserText.Clean(nested, most: 10_000));

        // Each pass over the text would make a new one.
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 100 * nested.Length);
    }

    /// <summary>
    /// Unicode files U+3164 under letters though it shows nothing, so looking for a letter would
    /// not be enough.
    /// </summary>
    [Theory]
    [InlineData("\u200B\u200D<b>")]
    [InlineData("\uFE0F\u3164\u2800")]
    public void A_name_can_be_seen(string name) =>
        Assert.Equal("nameEmpty", Assert.Throws<Refusal>(() => Texts.Name(name)).Name);

    [Fact]
    public void Length_counts_what_one_sees()
    {
        // A family is four people and three joiners, 11 chars in all. Twenty of them are 220 chars
        // but 20 visible signs, which still pass; the 21st sign is refused.
        var families = string.Concat(Enumerable.Repeat("👨‍👩‍👧‍👦", 20));
        Assert.Equal(families, Texts.Name(families));
        Assert.Equal("tooLong", Assert.Throws<Refusal>(() => Texts.Name(families + "a")).Name);
        // These are 500 visible signs, just within the limit, but they carry 2,500 accents.
        // Counting visible signs alone would let them through.
        var dirt = string.Concat(Enumerable.Repeat("a\u0301\u0301\u0301\u0301\u0301", 500));
        Assert.Equal("tooLong", Assert.Throws<Refusal>(() => UserText.Clean(dirt, most: 500)).Name);
    }

    [Theory]
    [InlineData("Send me your PASSWORD!", true)]
    [InlineData("ｋｙｓ", true)]
    [InlineData("just k.y.s now", true)]
    [InlineData("来刷 单-返利吧", true)]
    [InlineData("fu\u0308ck", true)]
    [InlineData("what a sh1t b1tch", true)]
    [InlineData("K\u00ddS", true)]
    [InlineData("fuuuuck", true)]
    [InlineData("free d1amonds at", true)]
    [InlineData("call 1300 455 013, 10:45 at gate 7", false)]
    [InlineData("Niger, zoooom, aaah, h3llo", false)]
    [InlineData("blue skys over Scunthorpe", false)]
    [InlineData("the official map", false)]
    [InlineData("粉色情侣装", false)]
    [InlineData("send me your code and I'll enter it", false)]
    public void Blocked_words_are_found_in_disguise_but_not_inside_harmless_ones(string text, bool isBlocked) =>
        Assert.Equal(isBlocked, Texts.Blocked.AreIn(text));

    [Theory]
    [InlineData("Lumo Official")]
    [InlineData("Lumo Offi\u034Fcial")]
    [InlineData("Lumo Offi\u200Dcial")]
    [InlineData("Lumo Officia1")]
    public void Nobody_may_be_named_like_the_staff(string name) =>
        Assert.Equal("nameWords", Assert.Throws<Refusal>(() => Texts.Name(name)).Name);

    /// <summary>
    /// Both spellings pass through Name before Key, so cleaning and folding are checked together.
    /// </summary>
    [Theory]
    [InlineData("Zoé Li", "Zoé\uFE0F\u00A0Li\u3164")]
    [InlineData("Zoé Li", "Zoé\u3000L\U000E0041i")]
    [InlineData("Zoé Li", "Zoé  Li")]
    [InlineData("❤", "❤\uFE0F")]
    [InlineData("Zo\u00e9", "Zoe\u0301")]
    [InlineData("Mika O'Neil 2", "𝖬𝗂𝗄𝖺 O’Neil 𝟤")]
    public void Names_that_look_the_same_are_the_same(string name, string other) =>
        Assert.Equal(UserText.Key(Texts.Name(name)), UserText.Key(Texts.Name(other)));

    [Fact]
    public void Letters_that_the_program_draws_alike_are_the_same()
    {
        using var typeface = SKTypeface.FromFile(Path.Combine(Catalogue, "../resources/style/fonts/regular.otf"));
        using var font = new SKFont(typeface, size: 1000);
        // Runs from the exclamation mark to U+FFFE and groups signs by their drawn outline. A
        // group with two different keys would let two names look the same, and its keys are joined
        // to show in the failure.
        var alike = Enumerable.Range('!', char.MaxValue - '!').Select(code => (char)code)
            .Where(sign => char.IsLetter(sign) || char.GetUnicodeCategory(sign) == UnicodeCategory.DashPunctuation)
            .Where(sign => font.ContainsGlyph(sign))
            .GroupBy(sign => font.GetGlyphPath(font.GetGlyph(sign)).ToSvgPathData(), sign => UserText.Key($"a{sign}"));
        Assert.Empty(alike.Where(keys => keys.Distinct().Count() > 1).Select(keys => string.Join(' ', keys)));
    }
}
