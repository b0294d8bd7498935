using System.Runtime.CompilerServices;
using Orvin.Foundation.FSM;

namespace Orvin.Foundation.Tests;

public class ModuleTests : EngineTest
{
    static readonly List<string> Trace = [];

    readonly ModuleContainer _container = new();

    public ModuleTests() => Trace.Clear();

    IEnumerable<string> Listed => _container.Modules.Select(module => module.GetType().Name);

    public override void Dispose()
    {
        _container.Destroy();
        base.Dispose();
    }

    [Fact]
    public void RequirementsAreCompleteFirstAndSharedOnesMadeOnce()
    {
        var top = _container.GetModule<Top>();

        Assert.Same(top, _container.GetModule(typeof(Top)));
        Assert.Equal(["new Shared",
            "init Shared", "new Left", "init Left", "new Right", "init Right", "new Top", "init Top"], Trace);

        Trace.Clear();
        _container.UpdateModules(1);
        _container.Destroy();
        _container.Destroy();
        string[] order = ["Shared", "Left", "Right", "Top"];
        Assert.Equal([.. order.Select(name => "update " + name), .. order.Select(name => "destroy " + name)], Trace);
        Assert.Empty(Listed);
    }

    [Fact]
    public void RequirementsAreInheritedButTypesMatchExactly()
    {
        _container.GetModule<BelowLeft>();
        Assert.Equal(["Shared", "BelowLeft"], Listed);

        _container.RemoveModule(typeof(Left));
        _container.GetModule<Left>();
        Assert.Equal(["Shared", "BelowLeft", "Left"], Listed);

        var stranger = new Shared();
        _container.RemoveModule(stranger);
        _container.RemoveModule(typeof(BelowLeft));
        Assert.True(stranger.IsDestroyed);
        Assert.Equal(["Shared", "Left"], Listed);
    }

    [Theory]
    [InlineData(typeof(NeedsBroken), typeof(InvalidOperationException), "Shared")]
    [InlineData(typeof(Hen), typeof(FrameworkException), "")]
    [InlineData(typeof(IModule), typeof(MissingMethodException), "")]
    [InlineData(typeof(object), typeof(InvalidCastException), "")]
    public void AFailedCreationReachesTheCallerAndListsOnlyWhatWasComplete(Type module, Type failure, string listed)
    {
        for (var attempt = 0; attempt < 2; attempt++) Assert.Throws(failure, () => _container.GetModule(module));
        Assert.Equal(listed, string.Join(' ', Listed));
    }

    [Fact]
    public void AContainerThatMakesNothingSaysSo() =>
        Refused($"Can not create module '{typeof(Shared).FullName}'.", () => new BarrenContainer().GetModule<Shared>());

    [Fact]
    public void AModuleMadeDuringAPassJoinsIt()
    {
        _container.GetModule<Shared>().Updated = () => _container.GetModule<Left>();
        Trace.Clear();
        _container.UpdateModules(1);
        Assert.Equal(["update Shared", "new Left", "init Left", "update Left"], Trace);
    }

    [Fact]
    public void ASingletonNeedsAContainerAndOutlivesItsRemoval()
    {
        Assert.Null(Single.Instance);
        DIContainer.Bind(_container);
        Assert.Null(Single.Instance);

        DIContainer.Bind<IModuleContainer>(_container);
        var single = Single.Instance;
        _container.RemoveModule(single);

        Assert.Same(single, Single.Instance);
        Refused($"{typeof(Single).FullName} instance already created.", () => _container.GetModule<Single>());
        Assert.Empty(Listed);
    }

    [Fact]
    public void AnAsynchronousModuleIsUpdatedOnlyAfterSuccessAndMayRetry()
    {
        var slow = _container.GetModule<Slow>();
        slow.InitObservable.OnExitStateEvent += state => Trace.Add($"-{state}");
        slow.InitObservable.OnEnterStateEvent += state => Trace.Add($"+{state}");

        foreach (var succeeds in new[] { false, true })
        {
            slow.Init();
            slow.Init();
            _container.UpdateModules(1);
            slow.Outcome.SetResult(succeeds);
            Frames();
            _container.UpdateModules(1);
        }
        slow.Init();

        Assert.Equal(["-Doing", "+Failed", "-Failed", "+Doing", "-Doing", "+Success", "update"], Trace);
    }

    [Fact]
    public void AnInitialisationThatThrowsIsLoggedAndStaysUnfinished()
    {
        var slow = _container.GetModule<Slow>();
        slow.Outcome.SetException(new IOException("disk on fire"));
        Frames();
        slow.Init();

        ExpectLogged("disk on fire");
        Assert.Equal(ActionState.Doing, slow.InitState);
    }

    [Fact]
    public void AForgottenObjectIsTornDownOnceOnTheMainThread()
    {
        var calls = new List<bool>();
        Abandon(calls);
        GC.Collect();
        GC.WaitForPendingFinalizers();
        Assert.Empty(calls);

        Frames();
        Assert.Equal([true], calls);
    }

    [Fact]
    public void AForgottenObjectOfAnEarlierRunLeavesThisOneAlone()
    {
        var calls = new List<bool>();
        Abandon(calls);
        Restart();
        GC.Collect();
        GC.WaitForPendingFinalizers();
        Frames();
        Assert.Empty(calls);
    }

    [Fact]
    public void AStateMachineLeavesBeforeItEnters()
    {
        var (a, b) = (new State("a"), new State("b"));
        var machine = new FSM<State?>(a);
        machine.ChangeState(b);
        machine.UpdateState(0.5f);
        machine.ChangeState(b);
        machine.Dispose();
        machine.Dispose();
        machine.UpdateState(1);

        Assert.Equal(["+a", "-a", "+b", "b 0.5", "-b", "+b", "-b"], Trace);
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    static void Abandon(List<bool> calls) => _ = new Forgotten(calls);

    sealed class Forgotten(List<bool> calls) : BaseObject
    {
        protected override void OnDestroy() => calls.Add(Loop.OnMainThread);
    }

    sealed class State(string name) : IState
    {
        public void OnEnter() => Trace.Add("+" + name);

        public void OnExit() => Trace.Add("-" + name);

        public void OnUpdate(float deltaTime) => Trace.Add($"{name} {deltaTime}");
    }

    abstract class Traced : AbstractModule
    {
        public Action? Updated;

        protected Traced() => Note("new");

        public override void Update(float deltaTime)
        {
            Note("update");
            Updated?.Invoke();
        }

        protected override void OnInit() => Note("init");

        protected override void OnDestroy()
        {
            // What other tests have left to the collector must not show up in this one.
            if (IsDestroyed) Note("destroy");
        }

        void Note(string step) => Trace.Add($"{step} {GetType().Name}");
    }

    sealed class Shared : Traced;

    [RequireModule(typeof(Shared))]
    class Left : Traced;

    sealed class BelowLeft : Left;

    [RequireModule(typeof(Shared))]
    sealed class Right : Traced;

    [RequireModule(typeof(Left)), RequireModule(typeof(Right))]
    sealed class Top : Traced;

    sealed class Broken : Traced
    {
        protected override void OnInit() => throw new InvalidOperationException();
    }

    [RequireModule(typeof(Shared)), RequireModule(typeof(Broken)), RequireModule(typeof(Right))]
    sealed class NeedsBroken : Traced;

    [RequireModule(typeof(Egg))]
    sealed class Hen : Traced;

    [RequireModule(typeof(Hen))]
    sealed class Egg : Traced;

    sealed class Single : ModuleSingleton<Single, IModuleContainer>;

    sealed class Slow : AbstractAsyncModule
    {
        public TaskCompletionSource<bool> Outcome;

        protected override Task<bool> OnInit() => (Outcome = new()).Task;

        protected override void OnUpdate(float deltaTime) => Trace.Add("update");
    }

    sealed class BarrenContainer : ModuleContainer
    {
        protected override IModule? CreateModuleInstance(Type moduleType) => null;
    }
}
