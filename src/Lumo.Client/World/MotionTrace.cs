/*
 * Adds a script verb that samples positions once a frame into a CSV table held in memory, and
 * writes it out when the time is up. Rows made in the same frame belong together: one for each
 * avatar, then one for the camera.
 */
using System.Globalization;
using System.Text;
using Lumo.Character;

namespace Lumo;

/// <summary>
/// The script line <c>trace NAME SECONDS</c>: saves where every avatar and the camera are in each frame, as NAME.csv
/// beside the pictures.
/// </summary>
static class MotionTrace
{
    public static void AddTo(ScriptDriver driver) => driver.AddVerb("trace", async line =>
    {
        var (name, seconds) = (line.Word("the name of the table"), line.Number("the time"));
        var table = new StringBuilder("time,who,x,y,z,facing,headX,headY\n");
        // Zero or negative seconds leave only the heading line.
        for (var end = Clock.Now + seconds; Clock.Now < end;)
        {
            await Wait.FrameEnd();
            // A frame without a camera gives no rows; Add relies on this check when it uses
            // Camera.Main.
            if (Camera.Main.OrNull() is not { } camera) continue;
            foreach (var avatar in CharacterManager.Instance.GetControllers())
                Add(table, $"{avatar.UserId}", avatar.Node, avatar.HeadTopPoint);
            Add(table, "camera", camera.Node, null);
        }

        if (driver.PictureFolder is not { } folder) return;
        Directory.CreateDirectory(folder);
        // GetFileName drops any folders in the name, so the table stays in the picture folder.
        await File.WriteAllTextAsync(Path.Combine(folder, Path.GetFileName(name) + ".csv"), table.ToString());
    });

    static void Add(StringBuilder table, string who, Node node, Node? head)
    {
        // Without a head point, as for the camera, headX and headY are 0.
        var (place, seen) = (node.Position, head ? Camera.Main!.ToScreen(head.Position) : default);
        // The invariant culture keeps the decimal sign a point, as a comma would split the
        // columns. Facing is 0 degrees along +Z and 90 along +X.
        table.AppendLine(CultureInfo.InvariantCulture,
            $"{Clock.Now:F4},{who},{place.X:F4},{place.Y:F4},{place.Z:F4},"
            + $"{float.RadiansToDegrees(MathF.Atan2(node.Forward.X, node.Forward.Z)):F2},{seen.X:F1},{seen.Y:F1}");
    }
}
