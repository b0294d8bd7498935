/*
 * Checks the module container, singleton and asynchronous modules, the teardown of forgotten
 * objects and the state machine. Most nested types append their steps to one static trace, and a
 * test compares the whole list, so order, repetition and absence are all checked at once. The
 * container builds a module's requirements before the module itself, then updates and destroys
 * modules in the order they were completed. Asynchronous results and deferred teardown arrive only
 * when Frames runs the loop.
 */
using System.Runtime.CompilerServices;
using Orvin.Foundation.FSM;

namespace Orvin.Foundation.Tests;

public class ModuleTests : EngineTest
{
    /// <summary>
    /// Static because the container constructs modules by type and can't pass them a list. The test
    /// constructor clears it, since xUnit creates a new instance for each test.
    /// </summary>
    static readonly List<string> Trace = [];

    readonly ModuleContainer _container = new();

    public ModuleTests() => Trace.Clear();

    IEnumerable<string> Listed => _container.Modules.Select(module => module.GetType().Name);

    public override void Dispose()
    {
        // The container goes first, so that its modules are torn down before the base class
        // disposes of its own state.
        _container.Destroy();
        base.Dispose();
    }

    [Fact]
    public void Requirements_are_complete_first_and_shared_ones_made_once()
    {
        var top = _container.GetModule<Top>();

        Assert.Same(top, _container.GetModule(typeof(Top)));
        // A module is not even constructed until its requirements are initialised. Left and Right
        // both need Shared, which appears once, ahead of both.
        Assert.Equal(["new Shared",
            "init Shared", "new Left", "init Left", "new Right", "init Right", "new Top", "init Top"], Trace);

        Trace.Clear();
        _container.UpdateModules(1);
        _container.Destroy();
        // The second call must add nothing to the trace.
        _container.Destroy();
        string[] order = ["Shared", "Left", "Right", "Top"];
        Assert.Equal([.. order.Select(name => "update " + name), .. order.Select(name => "destroy " + name)], Trace);
        Assert.Empty(Listed);
    }

    [Fact]
    public void Requirements_are_inherited_but_types_match_exactly()
    {
        // BelowLeft declares no requirement; Shared comes from the attribute on its base class
        // Left.
        _container.GetModule<BelowLeft>();
        Assert.Equal(["Shared", "BelowLeft"], Listed);

        // Matches no entry, because the listed BelowLeft is only derived from Left. For the same
        // reason the next line makes a separate Left.
        _container.RemoveModule(typeof(Left));
        _container.GetModule<Left>();
        Assert.Equal(["Shared", "BelowLeft", "Left"], Listed);

        var stranger = new Shared();
        // Removing an instance that the container doesn't hold still destroys it, but must not
        // unlist the container's own Shared.
        _container.RemoveModule(stranger);
        _container.RemoveModule(typeof(BelowLeft));
        Assert.True(stranger.IsDestroyed);
        Assert.Equal(["Shared", "Left"], Listed);
    }

    /// <summary>
    /// NeedsBroken fails at its second requirement: Shared is complete and stays, and Right is
    /// never reached. Hen and Egg require each other. An interface has no constructor to call, and
    /// object can be constructed but is no module.
    /// </summary>
    [Theory]
    [InlineData(typeof(NeedsBroken), typeof(InvalidOperationException), "Shared")]
    [InlineData(typeof(Hen), typeof(FrameworkException), "")]
    [InlineData(typeof(IModule), typeof(MissingMethodException), "")]
    [InlineData(typeof(object), typeof(InvalidCastException), "")]
    public void A_failed_creation_reaches_the_caller_and_lists_only_what_was_complete(Type module, Type failure,
        string listed)
    {
        // The second attempt shows that a failure leaves nothing behind that would change the next
        // outcome.
        for (var attempt = 0; attempt < 2; attempt++) Assert.Throws(failure, () => _container.GetModule(module));
        Assert.Equal(listed, string.Join(' ', Listed));
    }

    [Fact]
    public void A_container_that_makes_nothing_says_so() =>
        Refused($"Can not create module '{typeof(Shared).FullName}'.", () => new BarrenContainer().GetModule<Shared>());

    [Fact]
    public void A_module_made_during_a_pass_joins_it()
    {
        // Left is created while Shared is being updated, so it goes to the end of the list that is
        // being walked and gets its update in the same pass.
        _container.GetModule<Shared>().Updated = () => _container.GetModule<Left>();
        Trace.Clear();
        _container.UpdateModules(1);
        Assert.Equal(["update Shared", "new Left", "init Left", "update Left"], Trace);
    }

    [Fact]
    public void A_singleton_needs_a_container_and_outlives_its_removal()
    {
        Assert.Null(Single.Instance);
        // The type is inferred as ModuleContainer, while Single asks for IModuleContainer, so this
        // binding doesn't help it.
        DIContainer.Bind(_container);
        Assert.Null(Single.Instance);

        DIContainer.Bind<IModuleContainer>(_container);
        var single = Single.Instance;
        _container.RemoveModule(single);

        Assert.Same(single, Single.Instance);
        // The static instance survives the removal, so building another through the container is
        // refused and nothing is listed.
        Refused($"{typeof(Single).FullName} instance already created.", () => _container.GetModule<Single>());
        Assert.Empty(Listed);
    }

    [Fact]
    public void An_asynchronous_module_is_updated_only_after_success_and_may_retry()
    {
        var slow = _container.GetModule<Slow>();
        // Subscribed after GetModule has already begun the first initialisation, so the trace has
        // no "+Doing" for it.
        slow.InitObservable.OnExitStateEvent += state => Trace.Add($"-{state}");
        slow.InitObservable.OnEnterStateEvent += state => Trace.Add($"+{state}");

        foreach (var succeeds in new[] { false, true })
        {
            slow.Init();
            // An Init during Doing is ignored. In the second round the first call leaves Failed
            // for Doing, and this one again does nothing.
            slow.Init();
            _container.UpdateModules(1);
            slow.Outcome.SetResult(succeeds);
            // The result only becomes a state change once the loop runs the continuation.
            Frames();
            _container.UpdateModules(1);
        }
        slow.Init();

        Assert.Equal(["-Doing", "+Failed", "-Failed", "+Doing", "-Doing", "+Success", "update"], Trace);
    }

    [Fact]
    public void An_initialisation_that_throws_is_logged_and_stays_unfinished()
    {
        var slow = _container.GetModule<Slow>();
        slow.Outcome.SetException(new IOException("disk on fire"));
        Frames();
        // The state is still Doing after the exception, so this call starts no new attempt.
        slow.Init();

        ExpectLogged("disk on fire");
        Assert.Equal(ActionState.Doing, slow.InitState);
    }

    [Fact]
    public void A_forgotten_object_is_torn_down_once_on_the_main_thread()
    {
        var calls = new List<bool>();
        Abandon(calls);
        GC.Collect();
        GC.WaitForPendingFinalizers();
        // The finaliser has run by now but has only queued the teardown; OnDestroy waits for the
        // next frame on the main thread.
        Assert.Empty(calls);

        Frames();
        Assert.Equal([true], calls);
    }

    [Fact]
    public void A_forgotten_object_of_an_earlier_run_leaves_this_one_alone()
    {
        var calls = new List<bool>();
        Abandon(calls);
        // The restart comes before the collection, so the finaliser runs in a later run than the
        // one that created the object.
        Restart();
        GC.Collect();
        GC.WaitForPendingFinalizers();
        Frames();
        Assert.Empty(calls);
    }

    [Fact]
    public void A_state_machine_leaves_before_it_enters()
    {
        var (a, b) = (new State("a"), new State("b"));
        var machine = new FSM<State?>(a);
        machine.ChangeState(b);
        machine.UpdateState(0.5f);
        // Changing to the current state is not skipped: b is left and entered again. Dispose then
        // leaves it once, and later calls do nothing.
        machine.ChangeState(b);
        machine.Dispose();
        machine.Dispose();
        machine.UpdateState(1);

        Assert.Equal(["+a", "-a", "+b", "b 0.5", "-b", "+b", "-b"], Trace);
    }

    /// <summary>
    /// Kept out of line so that no reference lingers in the caller's frame and keeps the object
    /// alive through the collection.
    /// </summary>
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

        /// <summary>
        /// GetType gives the concrete class even from the base constructor, so "new" is recorded
        /// under the right name.
        /// </summary>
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
        /// <summary>
        /// Replaced at each initialisation, so a test must read it after the Init whose result it
        /// wants to set.
        /// </summary>
        public TaskCompletionSource<bool> Outcome;

        protected override Task<bool> OnInit() => (Outcome = new()).Task;

        protected override void OnUpdate(float deltaTime) => Trace.Add("update");
    }

    sealed class BarrenContainer : ModuleContainer
    {
        protected override IModule? CreateModuleInstance(Type moduleType) => null;
    }
}
