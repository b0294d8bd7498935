namespace Lumo.Client.Tests;

public class SingletonTests : EngineTest
{
    [Fact]
    public void A_plain_manager_is_made_once_and_again_after_a_failed_try()
    {
        Assert.ThrowsAny<Exception>(() => FailsFirst.Instance);
        Assert.Single(Enumerable.Range(0, 64).AsParallel().Select(_ => FailsFirst.Instance).Distinct());
        Assert.Equal(2, FailsFirst.Tries);
    }

    [Fact]
    public void A_component_manager_is_found_or_made_but_not_while_quitting()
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
    public void A_scene_manager_is_only_ever_found()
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
