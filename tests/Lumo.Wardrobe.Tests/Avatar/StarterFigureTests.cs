/*
 * Assembles all starter outfits side by side and checks that the package has what they need.
 * Warnings are collected from the log only while the avatars are put together. After that, views
 * from the front and from behind are kept, and each avatar is checked for complete loading, the
 * number of its assets and the skeleton that its clothes hang on.
 */
using Lumo.Character;

namespace Lumo.Client.Tests;

public class StarterFigureTests : ClientTest
{
    [Fact]
    public void Every_starter_is_assembled_from_the_package_without_a_complaint()
    {
        List<string> warnings = [];
        EngineLog.Written += Note;
        // ToList makes the assembly happen here, while Note is listening; a lazy query would run
        // only after it was removed. The avatars stand 0.8 apart, from X = 2 downwards.
        var avatars = TestAvatars.Starters
            .Select((name, i) => TestAvatars.Put(i + 1, TestAvatars.Outfit(name), new(2 - 0.8f * i, 0, 0))).ToList();
        EngineLog.Written -= Note;
        Advance(0.5);
        TestAvatars.Keep("starters", new(0, 0.95f, 0), 2, 2000, 800);
        TestAvatars.Keep("starter-faces", new(-0.8f, 1.45f, 0), 0.8f, 2000, 600);
        foreach (var avatar in avatars) avatar.Node.Angles = new(0, 140, 0);
        Advance(0.5);
        TestAvatars.Keep("starters-behind", new(0, 0.95f, 0), 2, 2000, 800);

        // Checked only now, so that a warning does not prevent the views from being kept.
        Assert.Empty(warnings);
        foreach (var avatar in avatars.Select(avatar => avatar.assetController!))
        {
            var config = avatar.currentConfig!;
            Assert.Equal(1, avatar.loadProgress);
            // The list holds two assets more than the config names as single-use parts and
            // accessories.
            Assert.Equal(config.singleUseAssets.Count + config.accessoriesAssets.Count + 2,
                avatar.GetCharacterAssetList()!.Length);
            var bones = avatar.GetCharacterAssetList()!.OfType<CharacterClothesAssetInfo>()
                .SelectMany(clothes => clothes.skinnedMeshInfos[0].skinnedMeshRenderer!.Bones);
            // Clothes must be bound to bones of the body they are worn on. A missing bone, or one
            // of a skeleton brought along by the clothes, fails here.
            Assert.All(bones, bone => Assert.True(bone && bone.IsWithin(avatar.bodyAssetInfo!.Node)));
        }

        void Note(LogKind kind, string text)
        {
            // Also takes kinds above a warning, such as errors.
            if (kind >= LogKind.Warning) warnings.Add(text);
        }
    }
}
