/*
 * Puts six figures with extreme sliders side by side and measures in a rendered picture whether
 * their soles meet the ground. Put dresses a figure and sets its sliders, LowestPoint photographs
 * the strip around its feet, and KeepPictures stores views for the eye when asked to. The
 * measuring has to come before the pictures, which turn the figures and make them swim.
 */
using Lumo.Character;

namespace Lumo.Client.Tests;

/// <summary>Figures with every slider at an end of its range. LUMO_PICTURES shows them from all sides.</summary>
public class ExtremeFigureTests() : ShapeTest(graphics: true)
{
    // Which end each slider takes, by its number.
    static readonly Func<int, bool>[] Figures =
        [_ => false, _ => true, i => i % 2 == 0, i => i % 2 == 1, i => i < 44, i => i >= 44];

    [Theory]
    [InlineData("cf_toon_default_character_config_chengniannv", "cf_top_tee cf_bottom_shorts cf_shoes_heels")]
    [InlineData("cm_toon_default_character_config_chengniannan", "cm_top_tee cm_shoes_loafers")]
    public void Their_soles_stand_on_the_ground(string outfit, string parts)
    {
        _ = Server;
        TestAvatars.UseContentHost();
        var avatars = Figures.Select((atMost, i) => Put(i, outfit, parts, atMost)).ToList();
        // Gives the figures time to take their new shape before they are measured.
        Advance(0.5);
        var soles = avatars.ConvertAll(LowestPoint);
        // Kept before the assert, so that a failing run leaves its pictures too.
        KeepPictures(outfit[..2], avatars);

        // Six millimetres above or below the ground are tolerated.
        Assert.All(soles, height => Assert.InRange(height, -0.006f, 0.006f));
    }

    static CharacterAssetController Put(int number, string outfit, string parts, Func<int, bool> atMost)
    {
        // Places run from 2.25 down to -2.25 in steps of 0.9, centred on zero. The gap is wider
        // than the half metre LowestPoint photographs.
        var avatar = TestAvatars.Put(number + 1, TestAvatars.Outfit(outfit), new(2.25f - 0.9f * number, 0, 0))
            .assetController!;
        avatar.RemoveSingleUseAsset(CharacterAssetInfoBase.AssetTypeKey.clothesCoat);
        foreach (var part in parts.Split(' '))
            Assert.True(Finish(avatar.ChangeOrAddAsset(new CharacterAssetInfoBase.AssetConfig(part, []))).newAssetInfo,
                part);

        // Columns are the set, the slider's number and a third that is "-" for sliders to be left
        // as they are.
        var shown = TextTable.ReadFile(Path.Combine(ContentFolders.Source, "avatar", "shapes.txt"))
            .Where(line => line[2] != "-");
        foreach (var (set, index) in shown.Select(line => (line[0], int.Parse(line[1]))))
        {
            // Body and head number their sliders separately, and the figure's rule gets that
            // number: with i < 44, sliders 0 to 43 of either set go to the maximum and the rest to
            // the minimum.
            var slider = (set == "body" ? avatar.bodyCustomize!.parameters : avatar.headCustomize!.parameters)[index];
            slider.value = atMost(index) ? slider.max : slider.min;
        }

        return avatar;
    }

    /// <summary>From a picture at ground level, in which a pixel is a millimetre.</summary>
    static float LowestPoint(CharacterAssetController avatar)
    {
        const int Width = 500, Height = 100;
        var pixels = TestAvatars.Photograph(avatar.Node.Position, Height / 1000f, Width, Height).Pixels!;
        var colours = System.Runtime.InteropServices.MemoryMarshal.Cast<byte, int>(pixels);
        // The corner pixel stands for the background. Rows run from the bottom up, so the first
        // pixel of another colour is the lowest of the figure.
        var row = colours.IndexOfAnyExcept(colours[0]) / Width;
        // Row 50 is the ground, so row 44 gives -0.006. If nothing but background is seen, the
        // index -1 becomes row 0 and the result -0.05 fails the test.
        return (row - Height / 2) / 1000f;
    }

    static void KeepPictures(string name, List<CharacterAssetController> avatars)
    {
        if (Environment.GetEnvironmentVariable("LUMO_PICTURES") == null) return;
        // Yaw 0 comes last, and the close pictures of the faces below rely on that direction.
        foreach (var yaw in new[] { 90, 180, 35, 0 })
        {
            foreach (var avatar in avatars) avatar.Node.Angles = new(0, yaw, 0);
            Advance(1);
            TestAvatars.Keep($"extreme-{name}-{yaw}", new(0, 1.05f, 0), 2.3f, 2000, 830);
            foreach (var (i, avatar) in avatars.Index())
            {
                TestAvatars.Keep($"extreme-{name}-head-{yaw}-{i}", avatar.bodyBoneMap["Joint_Head_"].Position, 0.6f,
                    330, 440);
                TestAvatars.Keep($"extreme-{name}-feet-{yaw}-{i}", avatar.Node.Position, 0.4f, 330, 330);
            }
        }

        foreach (var (i, avatar) in avatars.Index())
        {
            var face = avatar.headAssetInfo!.Get<FaceDriver>()!;
            // Blinking is switched off so that it does not work against the eyelid set by hand.
            face.enableBlink = false;
            foreach (var expression in face.expressions.Where(entry => entry.name is "EyeBlink L" or "JawOpen"))
                expression.value = 1;
            Frames();
            TestAvatars.Keep($"extreme-{name}-wink-{i}", avatar.bodyBoneMap["AccNode_ForeHead"].Position, 0.4f, 330,
                330);
        }

        foreach (var avatar in avatars)
        {
            avatar.Node.Angles = new(0, 30, 0);
            avatar.animator!.Play("Swim");
            avatar.animator.SetBool("Swimming", true);
        }

        Advance(0.4);
        TestAvatars.Keep($"extreme-{name}-swimming", new(0, 1.05f, 0), 2.3f, 2000, 830);
    }
}
