/*
 * Checks how a shape parameter set turns slider values into the place, turn and scale of bones.
 * Shaped registers tables in which each variable has known numbers, poses a model with the bones
 * named in body-pose.txt, loads the set, moves the sliders and applies them. The tests then
 * compare the bones with the worked-out numbers of that text, or one model with another. Tables
 * have to be registered before Init runs, and sliders changed after it.
 */
using Lumo.Character;
using static Lumo.Character.CustomVarData;

namespace Lumo.Client.Tests;

public class ShapeSetTests : ShapeTest
{
    /// <summary>
    /// The start values differ from axis to axis and are neither zero nor one, so a channel that
    /// was left alone, reset or swapped with another shows up in a comparison.
    /// </summary>
    static readonly Vector3 FirstPlace = new(0.5f, 0.6f, 0.7f), FirstAngles = new(10, 20, 30),
        FirstScale = new(2, 3, 4);

    // Bone, place, angles and scale after Shaped, worked out apart from the rules' code.
    static readonly string[][] Pose =
    [
        .. File.ReadLines(Path.Combine(Repository.Root, "tests/Lumo.Wardrobe.Tests/Avatar/Shape/body-pose.txt"))
            .Select(line => line.Split(' ')),
    ];

    /// <summary>
    /// Calls the function with 0, 1 and 2 for X, Y and Z, so one formula or one run of columns
    /// gives a whole vector.
    /// </summary>
    static Vector3 Each(Func<int, float> axis) => new(axis(0), axis(1), axis(2));

    static Node Posed(IEnumerable<string> bones)
    {
        var model = Model(bones);
        foreach (var bone in Bones(model))
            (bone.LocalPosition, bone.LocalAngles, bone.LocalScale) = (FirstPlace, FirstAngles, FirstScale);
        return model;
    }

    static IEnumerable<Node> Bones(Node model) => Enumerable.Range(0, model.Count).Select(model.Child);

    static (Vector3, Quaternion, Vector3) Values(Node bone) =>
        (bone.LocalPosition, bone.LocalRotation, bone.LocalScale);

    /// <summary>
    /// Pairs bones by their position, so both models need the same bones in the same order; Zip
    /// drops what one has beyond the other. The comparison is exact, without a tolerance.
    /// </summary>
    static IEnumerable<string> Differences(Node one, Node other) =>
        Bones(one).Zip(Bones(other)).Where(pair => Values(pair.First) != Values(pair.Second))
            .Select(pair => pair.First.Name);

    /// <summary>Every channel of every variable, and every extended slider, has a value of its own.</summary>
    static Node Shaped(ShapeParametersBody set, int flag = 7)
    {
        // The index of a name in this list seeds its keyframe, so adding or reordering enum
        // members changes the numbers that body-pose.txt has to hold.
        var variables = Enum.GetNames<ShapeParametersBody.SourceVarName>();
        var keyframes = variables.Select((name, i) => new CustomVarDataEntry { name = name, data = [Keyframe(i)] })
            .ToList();
        // Both endings get identical tables, so a difference between a male and a female body can
        // only come from their rules.
        foreach (var ending in new[] { "_json", "_male_json" })
        {
            // All variables hang on control 0, so the single change of slider 0 below reaches
            // every one of them. With one keyframe the rate of 0.5 does not alter the values.
            Table("bodyvardata" + ending, keyframes);
            Table("bodyvarmapping" + ending, Array.ConvertAll(variables, name => Map(0, name)));
        }

        var model = Posed(Pose.Select(line => line[0]));
        Finish(set.Init(model));
        set.ChangeParameter(0, 0.5f);
        // Runs over controls 43 to 59 with a value of its own for each: control 43 gets 0.03,
        // control 44 gets 0.1 and control 59 gets 1.15.
        for (var i = -1; i <= 15; i++) set.ChangeParameter(44 + i, 0.1f + 0.07f * i);
        set.ApplyChange(flag);
        return model;

        // The remainders keep places within 0.11 of zero, angles from 0 to 336 and scales from
        // 0.73 to 1.27. For i = 0 the place is (-0.11, -0.08, -0.05), the angles are (0, 147, 294)
        // and the scale is (0.73, 0.88, 1.03).
        static CustomVarDataVectors Keyframe(int i) => new()
        {
            pos = Each(axis => ((i * 7 + axis * 3) % 23 - 11) * 0.01f),
            rot = Each(axis => (i * 5 + axis * 7) % 17 * 21),
            scale = Each(axis => 1 + ((i * 3 + axis * 5) % 19 - 9) * 0.03f),
        };
    }

    [Fact]
    public void Every_bone_of_a_body_follows_its_rule()
    {
        var set = new ShapeParametersBodyFemale();
        var model = Shaped(set);
        // Shaped has applied the changes once already. The expected numbers stay the same, so
        // applying twice must not add up.
        set.ApplyChange(7);

        // A line holds the bone's name, then three columns each for place, angles and scale,
        // starting at 1, 4 and 7.
        foreach (var (line, bone) in Pose.Zip(Bones(model)))
        {
            Near(Each(axis => float.Parse(line[1 + axis])), bone.LocalPosition, $"The place of {bone.Name}");
            Near(Maths.FromAngles(Each(axis => float.Parse(line[4 + axis]))), bone.LocalRotation,
                $"The turn of {bone.Name}");
            Near(Each(axis => float.Parse(line[7 + axis])), bone.LocalScale, $"The scale of {bone.Name}");
        }

        set.OnLateUpdate();
        // Only the height of this bone is set by the late update: Y comes to 0.1047, while X and Z
        // keep the 0.5 and 0.7 of the start pose.
        Near(FirstPlace with { Y = 0.06f + 0.015f + 0.045f * 0.66f }, model.Find("Scale_Head")!.LocalPosition);
    }

    [Fact]
    public void A_male_body_differs_in_eight_bones_and_the_flag_selects_groups()
    {
        var whole = Shaped(new ShapeParametersBodyFemale());

        var male = Differences(whole, Shaped(new ShapeParametersBodyMale())).ToList();
        Assert.Equal(8, male.Count);
        Assert.All(male, name => Assert.Matches("^(Scale_._Breast_00|Define_._Breast_0.)$", name));
        // 5 is 7 without the bit worth 2. Leaving that bit out must change fourteen bones with _R_
        // in their names; other bones that differ are not counted here.
        Assert.Equal(14,
            Differences(whole, Shaped(new ShapeParametersBodyFemale(), 5)).Count(name => name.Contains("_R_")));
        // With no group selected, the shaped model may differ from a merely posed one in Joint_
        // bones alone, which are therefore written whatever the flag is.
        Assert.All(Differences(Posed(Pose.Select(line => line[0])), Shaped(new ShapeParametersBodyFemale(), 0)),
            name => Assert.StartsWith("Joint_", name));
    }

    /// <summary>
    /// The key value is 5 in all channels, so a 5 in the expected text marks a channel the bone
    /// takes and any other number one that it keeps. SkullAll, for example, takes the Y of the
    /// place and the whole scale, but no angle.
    /// </summary>
    [Theory]
    [InlineData("HeadBasis", "0.5 0.6 0.7", "10 20 30", "5 1 1")]
    [InlineData("SkullAll", "0.5 5 0.7", "10 20 30", "5 5 5")]
    [InlineData("R_EarMaster", "0.5 0.6 0.7", "0 5 5", "5 5 5")]
    [InlineData("L_EyeBrowMaster01", "5 5 5", "0 0 5", "2 3 4")]
    [InlineData("L_Eye", "0.5 0.6 0.7", "10 20 30", "2 3 4")]
    public void A_head_bone_takes_only_its_own_channels(string name, string place, string angles, string scale)
    {
        Table("headvardata_json", new[] { Keys("Source_" + name, 5) });
        // Source_Belly shares the control but has no keyframes in this table; the variable listed
        // after it must still be applied.
        Table("headvarmapping_json", new[] { Map(3, "Source_Belly"), Map(3, "Source_" + name) });
        // Two bones carry the same name, and the assertions below expect the values on the second.
        var (set, model) = (new ShapeParametersHeadMale(), Posed(["Joint_" + name, "Joint_" + name]));
        Finish(set.Init(model));

        set.ChangeParameter(3, 1);
        // Changing a parameter writes nothing to the model yet, so both bones are still equal;
        // ApplyChange does the writing.
        Assert.Equal(Values(model.Child(0)), Values(model.Child(1)));
        set.ApplyChange(0);

        Assert.Equal((FirstPlace, FirstScale), (model.Child(0).LocalPosition, model.Child(0).LocalScale));
        Assert.Equal((Read(place), Maths.FromAngles(Read(angles)), Read(scale)), Values(model.Child(1)));

        static Vector3 Read(string text) => Each(axis => float.Parse(text.Split(' ')[axis]));
    }
}
