/*
 * Covers the tables behind the sliders: loading them, interpolating between keyframes, limiting
 * sliders, and writing tables from a model or from raw text. Load registers the given content
 * under fixed names and has a fresh CustomVarData read it. Sample then asks that object for one
 * variable at a given rate. The tests of the extractors and of the importer go the other way and
 * read the written files back through Written.
 */
using Lumo.Character;
using static Lumo.Character.CustomVarData;

namespace Lumo.Client.Tests;

public class ShapeTableTests : ShapeTest
{
    /// <summary>
    /// None of the keyframes used here gives -7, so a slot that still holds it was not written.
    /// </summary>
    static readonly Vector3 Untouched = new(-7);

    /// <summary>
    /// Content may be an object, which is written as JSON, or a string, which is taken as it is.
    /// Without limits no such table is registered and an empty name is passed.
    /// </summary>
    static CustomVarData Load(object keyframes, object mappings, object? limits = null)
    {
        Table("keys", keyframes);
        Table("maps", mappings);
        if (limits != null) Table("limits", limits);
        var tables = new CustomVarData();
        Finish(tables.LoadDataFromAssetManager("keys", "maps", limits == null ? "" : "limits"));
        return tables;
    }

    /// <summary>
    /// ApplyRateForDataValue fills the given array in place: slot 0 is the place, slot 1 the angles
    /// and slot 2 the scale.
    /// </summary>
    static Vector3[] Sample(CustomVarData tables, float rate, string variable = "a")
    {
        Vector3[] value = [Untouched, Untouched, Untouched];
        tables.ApplyRateForDataValue(0, variable, rate, value);
        return value;
    }

    static List<CustomVarDataEntry> Written(string file) => JsonText.Read<List<CustomVarDataEntry>>(
        File.ReadAllText(Path.Combine(Folders.Data, file)))!;

    /// <summary>
    /// Keys are spread evenly over rates 0 to 1. For 0, 10, 30 a rate of 0.75 lies halfway between
    /// the last two and gives 20. At 1.5 the last step of 20 is repeated, so a place reaches 50
    /// while an angle stops at 30. From 350 to 10 an angle passes through 360, where a place passes
    /// through 180. One key holds for any rate, and no key writes nothing. The scale follows the
    /// rule of the place.
    /// </summary>
    [Theory]
    [InlineData(new float[] { 0, 10, 30 }, 0, 0, 0)]
    [InlineData(new float[] { 0, 10, 30 }, 0.75f, 20, 20)]
    [InlineData(new float[] { 0, 10, 30 }, 1, 30, 30)]
    [InlineData(new float[] { 0, 10, 30 }, 1.5f, 50, 30)]
    [InlineData(new float[] { 0, 10, 30 }, -0.5f, -10, 0)]
    [InlineData(new float[] { 350, 10 }, 0.5f, 180, 360)]
    [InlineData(new float[] { 4 }, 0.3f, 4, 4)]
    [InlineData(new float[0], 0.3f, -7, -7)]
    public void Places_go_on_beyond_the_ends_while_angles_stop_and_take_the_short_way(float[] keys, float rate,
        float place,
        float angle) =>
        Assert.Equal([new(place), new(angle), new(place)],
            Sample(Load(new[] { Keys("a", keys) }, new[] { Map(0, "a") }), rate));

    [Fact]
    public void The_first_table_of_a_name_and_its_last_mapping_count()
    {
        // The first table holds 1 and the second 2, so a result of 1 shows which was used. The
        // last mapping of control 0 sets only its fourth flag, which lets the angles through and
        // leaves place and scale untouched.
        var tables =
            Load(new[] { Keys("a", 1), Keys("a", 2) }, new[] { Map(0, "a"), Map(1, "a"), Map(0, "a", "0001") });

        Assert.Equal([Untouched, Vector3.One, Untouched], Sample(tables, 0.5f));
        // Both mappings of control 0 stay in the list although only the later one counts when
        // sampling. A control without a mapping gives null, not an empty array.
        Assert.Equal(2, tables.GetMappingForControlIndex(0)!.Length);
        Assert.Null(tables.GetMappingForControlIndex(2));
        // An unknown variable leaves the values alone and is logged instead of throwing.
        Assert.All(Sample(tables, 0.5f, "b"), value => Assert.Equal(Untouched, value));
        ExpectLogged("key not contained in data: b");
    }

    [Fact]
    public void Sliders_beyond_the_limits_go_from_zero_to_one()
    {
        CharacterCustomizeParameter[] sliders = [new(), new()];
        // Without a limits table the call leaves the sliders at 0 and 0, so the range from zero to
        // one is not filled in here.
        Load("[]", "[]").ApplyLimitToParameter(sliders);
        Assert.Equal([(0, 0), (0, 0)], sliders.Select(slider => (slider.min, slider.max)));

        // The table has one entry for two sliders: the first takes it, and the second, beyond its
        // end, gets 0 to 1.
        Load("[]", "[]", """[{"min": 0.25, "max": 2}]""").ApplyLimitToParameter(sliders);
        Assert.Equal([(0.25f, 2), (0, 1)], sliders.Select(slider => (slider.min, slider.max)));
    }

    /// <summary>
    /// The cases are text that breaks off, a list with an empty entry, and a document that is null
    /// as a whole.
    /// </summary>
    [Theory]
    [InlineData("[{")]
    [InlineData("[null]")]
    [InlineData("null")]
    public void Unreadable_tables_are_reported_and_not_loaded(string text)
    {
        // Load must come back normally here: the failure shows in the loaded flag and in the log,
        // not as an exception.
        Assert.False(Load(text, "[]").loaded);
        ExpectLogged(",StackTrace:");
    }

    [Fact]
    public void The_extractors_rebase_on_the_model_and_write_nothing_for_a_short_table()
    {
        // Key i has the value i, from 0 to 24, so a number in the output tells which key it came
        // from.
        var ramp = Enumerable.Range(0, 25).Select(i => (float)i).ToArray();
        var model = Model("Scale_Spine", "Joint_SkullAll");
        model.Child(0).LocalPosition = model.Child(1).LocalPosition = new Vector3(1, 2, 3);
        var (body, head) =
            (model.Add<ShapeParametersBodyFemaleExtractor>(), model.Add<ShapeParametersHeadFemaleExtractor>());

        // Two keys are too few, so nothing is written. This has to run before the full extraction
        // below, which creates the same file.
        body.originalData = Text(JsonText.Write(new[] { Keys("Source_Belly", 1, 2) }));
        body.ExtractData();
        Assert.False(File.Exists(Path.Combine(Folders.Data, "NewBodyData.txt")));

        // Both extractors get the same three names, and each must write only those that belong to
        // it.
        string[] names = ["Source_Belly", "Source_SkullAll", "Source_HitHipshape1"];
        body.originalData = head.originalData = Text(JsonText.Write(names.Select(name => Keys(name, ramp)).ToList()));
        body.ExtractData();
        head.ExtractData();

        // Key 12 is the neutral one: at key 13 the belly's place is the bone's (1, 2, 3) plus 13 -
        // 12, which is (2, 3, 4). Source_HitHipshape1 is not rebased and keeps its 13.
        Assert.Equal([("Source_Belly", new Vector3(2, 3, 4)), ("Source_HitHipshape1", new Vector3(13))],
            Written("NewBodyData.txt").Select(entry => (entry.name, entry.data[13].pos)));
        // At the neutral key the skull has exactly the bone's own place and a scale of one.
        var skull = Assert.Single(Written("Data/NewFemaleHeadData.txt"));
        Assert.Equal((new Vector3(1, 2, 3), Vector3.One), (skull.data[12].pos, skull.data[12].scale));
    }

    [Fact]
    public void Raw_text_becomes_tables()
    {
        var frames =
            string.Concat(Enumerable.Range(0, 25).Select(i => $"{i}\t({i}, 0, 0.5)\t(0, 0, 0)\t(1, 1, 1)\r\n"));
        // The raw text has a remark, a repeated name, mixed line ends, a blank line and a space
        // before a flag, and all of them must be accepted. Source_A appears twice but gives one
        // entry.
        ImportRawText("keys", $"# a remark\nSource_A\n{frames}Source_A\n{frames}", "maps",
            "1\tB\t1\t0\t 1\r\n0\tA\n\n1\tC\n");

        Assert.Equal(new Vector3(24, 0, 0.5f), Assert.Single(Written("Resources/keys_json.txt")).data[24].pos);
        var mappings =
            JsonText.Read<ControlMapping[]>(File.ReadAllText(Path.Combine(Folders.Data, "Resources/maps_json.txt")))!;
        // Mappings come out grouped by control in the order in which the controls first appear: B
        // and C of control 1, then A of control 0.
        Assert.Equal(["B", "C", "A"], mappings.Select(mapping => mapping.varName));
        // B names three flags, 1, 0 and 1; the missing six count as off.
        Assert.Equal(Map(1, "B", "101000000").usage, mappings[0].usage);
        // One frame, where the text above has 25, is refused with an exception.
        Assert.Throws<FormatException>(() => ImportRawText("keys", "Source_A\n0\t(0,0,0)\t(0,0,0)\t(1,1,1)", "maps",
            ""));
    }
}
