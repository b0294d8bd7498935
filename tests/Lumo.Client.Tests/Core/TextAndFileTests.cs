/*
 * Pins down the helpers for colours, deep copies, nested text, keyed records, file sizes, stored
 * files and reference-counted data units, mostly through their edge cases. The tests are
 * independent of one another and call the helpers directly, comparing results with literal values.
 * CommonUtil and FileUtility appear both bare and with the Utilities prefix; these are different
 * implementations, and the same call can end differently in the two.
 */
using System.Text;
using Lumo.App.Data;
using Lumo.App.Tool;
using Utilities;

namespace Lumo.Client.Tests;

public class TextAndFileTests : EngineTest
{
    [Fact]
    public void The_two_colour_readers_keep_alpha_at_opposite_ends()
    {
        // Here alpha is the last pair: a lone seventh digit F ends as FF, and three digits give
        // transparent black instead of shorthand white.
        string[] alphaLast = ["#FF000080", "#ff0000F", "#FFF"];
        Assert.Equal(["FF000080", "FF0000FF", "00000000"], alphaLast.Select(hex => ColorTool.HexToColor(hex).ToHex()));
        // Here eight digits start with alpha, so 80FF0000 becomes FF000080. Shorter text is filled
        // with zeros on the left and made opaque: A0B is read as 000A0B.
        Assert.Equal(["FF000080", "000A0BFF", "000000FF"],
            new[] { "x80FF0000", "A0B", "" }.Select(hex => CommonUtil.HexToColor(hex).ToHex()));
        Assert.Throws<FormatException>(() => ColorTool.HexToColor("#GG0000"));
    }

    [Fact]
    public void A_deep_copy_shares_nothing_with_its_source_and_keeps_its_shape()
    {
        var source = new Person { name = "Ada" };
        // The person sits twice in its own array, so the copier must map an object it has already
        // met to the same copy, or it would recurse without end.
        source.friends.Add("self", [source, source]);
        var copy = DataTool.DeepCopy(source);
        source.friends.Clear();

        Assert.Equal("Ada", copy.name);
        Assert.Equal("Leo", DataTool.DeepCopy(new UserInformation { name = "Leo" }).name);
        Assert.All(copy.friends["self"], friend => Assert.Same(copy, friend));
        Assert.Equal(7, DataTool.DeepCopy(new UserInformation { id = 7 }).id);
        Assert.Equal("source", Assert.Throws<ArgumentException>(() => DataTool.DeepCopy(new RegexManager())).ParamName);
    }

    [Fact]
    public void Nested_texts_convert_level_by_level()
    {
        // One separator per nesting level: entries, then key and value, then list items.
        char[] separators = [';', ':', ','];
        Assert.Equal("""{"a":[1,2],"b":[3]}""",
            JsonText.Write(ConvertUtil.Convert<Dictionary<string, List<int>>>("a:1,2;b:3", separators)));
        Assert.Null(ConvertUtil.Convert<List<int>>("", separators));
        Assert.Throws<ArgumentException>(() => ConvertUtil.ConvertToDictionary<string, int>("a:1;a:2", separators));
        // An empty item becomes int.MinValue and keeps its place, while one unreadable item, as in
        // "1,x,3" below, empties the whole result.
        Assert.Equal([1, int.MinValue, 3], ConvertUtil.GetIntArr("1,,3", ','));
        // The group with a minus sign is dropped; the other comes back divided by 100.
        Assert.Equal([new(4, 5, 6)], ConvertUtil.GetVectorsFromString("(1,-2,3)(400,500,600)", true));
        Assert.Equal(new Vector3(1.5f, 0, 0), ConvertUtil.GetVector3FromString("1.5", ','));

        Assert.Empty(ConvertUtil.GetIntArr("1,x,3", ','));
        Assert.Equal(new KeyValuePair<string, int>("a", 0),
            ConvertUtil.ConvertToKeyValuePair(typeof(string), typeof(int), "a:x", separators, 1));
        ExpectLogged("a:x");
        ExpectLogged("FormatException");
    }

    [Fact]
    public void Records_are_keyed_by_a_field_and_the_last_wins()
    {
        List<Person> people = [new() { name = "Ada" }, new() { name = "Ada" }];
        Assert.Same(people[1], CommonUtil.ConverseListToDictionary<string, Person>(people, "name")["Ada"]);
        Assert.Contains("Key repeatted:Ada", Logged);
        Assert.Throws<ArgumentException>(() =>
            Utilities.CommonUtil.ConverseListToDictionary<string, Person>(people, "name"));
    }

    /// <summary>
    /// The second argument is the unit the length is already in, so 0.5 with unit 1 stays 0.5 KB
    /// and isn't turned into 512 B. TB is the last step, hence 1024 TB.
    /// </summary>
    [Theory]
    [InlineData(1023, 0, "1023 B")]
    [InlineData(1536, 0, "1.5 KB")]
    [InlineData(0.5, 1, "0.5 KB")]
    [InlineData(1L << 50, 0, "1024 TB")]
    public void Sizes_take_the_largest_unit(double length, int unit, string text) =>
        Assert.Equal(text, CommonUtil.FormatFileSize(length, unit));

    [Fact]
    public void Files_are_replaced_whole_and_read_by_path_or_address()
    {
        var path = Folder["new/folder/a.txt"];
        Assert.Null(FileUtility.LoadStringFile(path));
        FileUtility.SaveStringFile(path, "a much longer text");
        // The second content is shorter than the first, so a leftover tail would show; the byte
        // order mark must not reach the text.
        FileUtility.SaveFileByteArray(path, [.. Encoding.UTF8.Preamble, .. "灯"u8]);
        Assert.Equal(("灯", "灯"), (FileUtility.LoadStringFile(path), FileUtility.LoadStringFile($"file://{path}")));
        Assert.Empty(CommonUtil.Decompress(CommonUtil.Compress([])));

        const string Text = "a configuration that is longer than its key";
        // The text is XORed with the key, then compressed, so loading must undo this in reverse.
        // Its 43 letters make the 24-byte key start again at index 24.
        FileUtility.SaveFileByteArray(path,
            CommonUtil.Compress([.. Text.Select((letter, i) => (byte)(letter ^ Utilities.FileUtility.key[i % 24]))]));
        Assert.Equal(Text, Utilities.FileUtility.LoadStringFromCFGFile(path));
    }

    [Fact]
    public void The_applications_json_helper_fails_inside_its_task()
    {
        Orvin.Foundation.Common.Utility.Json.IJsonHelper helper = new AppJsonHelper();
        Assert.True(helper.ToObjectAsync<MyClass>("{").IsFaulted);
    }

    [Fact]
    public void A_data_unit_leaves_with_its_last_reference()
    {
        var (root, unit) = (App.DURoot.GetInstance("world"), new Scores());
        root.AddDataUnit(unit);
        // A second unit of the same class doesn't displace the first, which is still the one found
        // under "Scores" below.
        root.AddDataUnit(new Scores());
        unit.Require();
        unit.Require();
        unit.Release();
        Assert.Same(unit, App.DURoot.GetInstance("world").GetDataUnit("Scores"));
        unit.Release();
        Assert.False(root.HasDataUnit("Scores"));
    }

    sealed class Scores : App.BaseDataUnit;

    [Serializable]
    sealed class Person
    {
        public object? name;
        public readonly Dictionary<string, Person[]> friends = [];
    }
}
