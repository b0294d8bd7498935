/*
 * Loads the parts of an outfit before its avatar is assembled, and checks through Held that the
 * early loading leaves no surplus count, whether it is disposed after the assembly or before the
 * parts arrive.
 */
using Lumo.Character;

namespace Lumo.Client.Tests;

public class PartsInAdvanceTests : WardrobeTest
{
    [Fact]
    public void The_assembly_finds_every_part_and_keeps_them_afterwards()
    {
        var config = TestAvatars.Outfit();
        var parts = new PartsInAdvance(config);
        Finish(parts.AreThere);
        var inAdvance = Held;

        Put(config);
        parts.Dispose();

        Assert.NotEmpty(inAdvance);
        Assert.Equal(inAdvance, Held);
    }

    [Fact]
    public void What_arrives_too_late_is_given_back_and_nothing_is_downloaded()
    {
        var config = TestAvatars.Outfit();
        config.singleUseAssets[CharacterAssetInfoBase.AssetTypeKey.clothesTop] = new("cf_top_tee_whale");

        // Disposed before the loading is awaited, so the parts arrive with nobody left to keep
        // them.
        var parts = new PartsInAdvance(config);
        parts.Dispose();
        Finish(parts.AreThere);

        Assert.Empty(Held);
        Assert.Equal(0, Requests(PathOf("cf_top_tee_whale")));
    }
}
