namespace Lumo.Client.Tests;

public class SingletonTests : EngineTest
{
    [Fact]
    public void APlainManagerIsMadeOnceAndAgainAfterAFailedTry()
    {
        Assert.ThrowsAny<Exception>(() => FailsFirst.Instance);
        Assert.Single(Enumerable.Range(0, 64).AsParallel().Select(_ => FailsFirst.Instance).Distinct());
        Assert.Equal(2, FailsFirst.Tries);
    }

    [Fact]
    public void AComponentManagerIsFoundOrMadeButNotWhileQuitting()
    {
        var placed = new SceneObject("nested", new SceneObject("root").Node).Add<Made>();
        Assert.Same(placed, Made.Instance);

        EngineObject.DestroyNow(placed.Object);
        Assert.Equal(("_Auto_Made", null), (Made.Instance.Name, Made.Instance.Object.Scene));

        EngineObject.DestroyNow(Made.Instance.Object);
        Loop.Quit();
        Assert.True(Made.Instance == null);
    }

    [Fact]
    public void ASceneManagerIsOnlyEverFound()
    {
        Assert.Null(Found.Instance);
        var (first, second) = (new SceneObject("a").Add<Found>(), new SceneObject("b").Add<Found>());
        Assert.Same(first, Found.Instance);

        EngineObject.DestroyNow(first);
        Assert.Same(second, Found.Instance);
    }

    class FailsFirst : Singleton<FailsFirst>
    {
        public static int Tries;

        public FailsFirst()
        {
            if (++Tries == 1) throw new IOException();
        }
    }

    class Made : MonoSingleton<Made>;

    class Found : SingletonMono<Found>;
}
