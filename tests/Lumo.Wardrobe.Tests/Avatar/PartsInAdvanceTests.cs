using Lumo.AssetBundles;
using Lumo.Character;

namespace Lumo.Client.Tests;

public class PartsInAdvanceTests : WardrobeTest
{
    static bool NothingLoads => AssetManager.Instance.loadQueue.Count == 0;

    [Fact]
    public void TheAssemblyFindsEveryPartAndKeepsThemAfterwards()
    {
        var config = TestAvatars.Outfit();
        var parts = new PartsInAdvance(config);
        Until(() => NothingLoads);
        var inAdvance = Held;

        Put(config);
        parts.Dispose();

        Assert.NotEmpty(inAdvance);
        Assert.Equal(inAdvance, Held);
    }

    [Fact]
    public void WhatArrivesTooLateIsGivenBackAndNothingIsDownloaded()
    {
        var config = TestAvatars.Outfit();
        config.singleUseAssets[CharacterAssetInfoBase.AssetTypeKey.clothesTop] = new("cf_top_tee_whale");

        new PartsInAdvance(config).Dispose();
        Until(() => NothingLoads);

        Assert.Empty(Held);
        Assert.Equal(0, Requests(PathOf("cf_top_tee_whale")));
    }
}
