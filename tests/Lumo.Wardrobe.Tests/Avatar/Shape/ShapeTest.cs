/*
 * Gives the shape tests their building blocks: small tables, bare models, a light avatar and
 * comparisons with a tolerance. Table stores content among the AssetManager's preloaded assets,
 * where a load by that name finds it, so it has to be called before the load. Map and Keys build
 * the entries of such tables, and Model builds the bones that they move.
 */
using System.Reflection;
using System.Text;
using Lumo.AssetBundles;
using Lumo.Character;
using static Lumo.Character.CharacterAssetInfoBase.AssetTypeKey;
using static Lumo.Character.CustomVarData;

namespace Lumo.Client.Tests;

/// <summary>Lets a test put tables of its own in the place of the packaged ones.</summary>
public abstract class ShapeTest(bool graphics = false) : ClientTest(graphics)
{
    /// <summary>The default avatar with no part but its shoes, since every part takes time to load.</summary>
    protected static CharacterConfig Light()
    {
        var config = TestAvatars.Outfit();
        // The keys are copied into a list first, so that the loop does not walk the collection it
        // removes from.
        foreach (var type in config.singleUseAssets.Keys.Except([clothesShoes]).ToList())
            config.singleUseAssets.Remove(type);
        config.accessoriesAssets.Clear();
        return config;
    }

    /// <summary>
    /// The constructor that takes bytes is not public, so it is found by reflection. If its
    /// parameters change, this still compiles and fails only when a test runs.
    /// </summary>
    protected static TextAsset Text(string text) => (TextAsset)Activator.CreateInstance(
        typeof(TextAsset), BindingFlags.Instance | BindingFlags.NonPublic, null, [Encoding.UTF8.GetBytes(text)], null)!;

    /// <summary>
    /// A string goes in unchanged, which lets a test register broken JSON; anything else is
    /// serialized. An entry of the same name is replaced.
    /// </summary>
    protected static void Table(string name, object content) =>
        AssetManager.Instance.preloadedAssets[name] =
            Text(content as string ?? JsonText.Write(content, JsonForm.Objects));

    /// <param name="flags">Nine digits, or fewer.</param>
    protected static ControlMapping Map(int control, string variable, string flags = "111111111") =>
        new() { controlIndex = control, varName = variable, usage = [.. flags.Select(flag => flag == '1')] };

    /// <summary>Every number of a keyframe is the same.</summary>
    protected static CustomVarDataEntry Keys(string name, params IEnumerable<float> values) => new()
    {
        name = name,
        data = [.. values.Select(v => new CustomVarDataVectors { pos = new(v), rot = new(v), scale = new(v) })],
    };

    /// <summary>
    /// The bones are direct children of the root in the given order, so Child(i) is the i-th name.
    /// Names may repeat.
    /// </summary>
    protected static Node Model(params IEnumerable<string> bones)
    {
        var root = new SceneObject("Model").Node;
        foreach (var name in bones) _ = new SceneObject(name, root);
        return root;
    }

    protected static void Near(Vector3 expected, Vector3 actual, string what = "") =>
        Assert.True(Vector3.Distance(expected, actual) < 2e-4f, $"{what} is {actual}, not {expected}");

    /// <summary>
    /// A quaternion and its negative are the same turn, hence the absolute value. The bound allows
    /// a difference of about half a degree.
    /// </summary>
    protected static void Near(Quaternion expected, Quaternion actual, string what = "") => Assert.True(
        Math.Abs(Quaternion.Dot(expected, actual)) > 0.99999f,
            $"{what} is {Maths.ToAngles(actual)}, not {Maths.ToAngles(expected)}");
}
