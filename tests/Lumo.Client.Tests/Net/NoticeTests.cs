/*
 * Covers the notification core: who hears a notice and in which order, and what loading and
 * unloading a module adds or takes away. Each test builds on its own AppFacade, whose
 * ModuleManager creates the small modules nested below. Their handlers write to lists, Calls in
 * the module or _calls in the test, and the order of entries proves the order of delivery.
 */
using Com.Orvin.Protobuf.World;
using Lumo.App;

namespace Lumo.Client.Tests;

public class NoticeTests : ClientTest
{
    readonly AppFacade _app = new("Test");
    readonly List<string> _calls = [];

    ModuleManager Modules => _app.ModuleManager;

    [Fact]
    public void Handlers_run_by_priority_and_filter_with_the_argument_that_they_take()
    {
        var module = Modules.LoadModule<Listener>();
        Assert.Same(module, Modules.LoadModule<Listener>());

        _app.SendNotification("ping", "a");
        _app.SendNotification("ping", "b", "loud");

        // Lower priorities run first: the handler without a number, then 1, then 2. Loud is
        // filtered by type and so hears the second notice only.
        Assert.Equal(["notice ping", "inherited a", "notice ping", "inherited b", "loud"], module.Calls);
    }

    [Fact]
    public void An_error_reaches_the_sender_and_a_removed_observer_hears_no_more_of_the_round()
    {
        var second = new object();
        // The first observer removes the second while the round is under way, so delivery has to
        // check that an observer is still registered before calling it.
        _app.RegisterObserver("go", this, _ => _app.RemoveObserver("go", second));
        _app.RegisterObserver("go", second, _ => _calls.Add("second"));
        _app.RegisterObserver("go", nameof(Refuse), this, typeof(int));

        // The handler's own exception type must come out, not a reflection wrapper; the message
        // "7" shows that the boxed body reached the int parameter.
        Assert.Equal("7", Assert.Throws<FormatException>(() => _app.SendNotification("go", 7)).Message);
        // This takes away both registrations of this object, the lambda and Refuse; with Refuse
        // left, the next notice would throw again.
        _app.RemoveObserver("go", this);
        _app.SendNotification("go", 7);

        Assert.Empty(_calls);
    }

    [Fact]
    public void Unloading_goes_to_its_end_once_although_a_mediator_fails()
    {
        var module = Modules.LoadModule<Listener>();
        // The failing mediator is registered ahead of the sound one, to show that its exception
        // does not keep the other from being removed.
        var (broken, sound) = (new View { Fails = true }, new View());
        module.RegisterMediator(broken);
        module.RegisterMediator(sound);
        module.OnUnloaded = () => _calls.Add("unloaded");
        Assert.True(sound != null);

        module.UnloadModule();
        // The second unload must do nothing, or "unloaded" would be listed twice.
        module.Unload();
        _app.SendNotification("ping", "a");

        ExpectLogged("cannot leave");
        // The reference itself is still set; a mediator that has left compares equal to null,
        // whichever side it stands on.
        Assert.True(sound == null && null == sound);
        Assert.Equal(["unloaded"], _calls);
        Assert.Empty(module.Calls);
        Assert.False(Modules.HasModule(nameof(Listener)));
    }

    [Fact]
    public void Commands_leave_with_their_module_and_proxies_only_when_told_to()
    {
        Modules.LoadModule<Worker>();
        // Loading again must not raise the count of the data unit that Passing requires, which is
        // checked to be 1 below.
        Modules.LoadModule<Worker>();
        _app.SendNotification("work", _calls);
        Assert.Equal(["command", "proxy"], _calls);
        Assert.Equal(1, ((Unit)_app.RetrieveProxy<Passing>()!.Data!).RequireCount);
        Assert.Equal(
            "Proxy has existed: Passing", Assert.ThrowsAny<Exception>(() => _app.RegisterProxy(new Passing())).Message);

        Modules.UnloadAll();
        _app.SendNotification("work", _calls);

        // The count of two from before the unload shows that neither the command nor the proxy
        // heard the second notice.
        Assert.Equal(2, _calls.Count);
        // A required proxy outlives its module unless keepAlive is false, in which case its data
        // unit goes as well.
        Assert.Equal((true, false), (_app.HasProxy<RoomElementInfoChangeProxy>(), _app.HasProxy<Passing>()));
        Assert.False(DURoot.GetInstance("Test").HasDataUnit(nameof(Unit)));
        ExpectLogged("is refused");
        ExpectLogged("Proxy:Passing already existed.");
        Assert.Equal("Not a module.", Assert.ThrowsAny<Exception>(() => Modules.LoadModule(typeof(Job))).Message);
        Assert.Throws<ArgumentException>(() => new RequireCommandAttribute(typeof(Worker)));
    }

    [Fact]
    public void Element_states_go_out_under_the_notice_of_their_kind()
    {
        Modules.LoadModule<Worker>();
        foreach (var name in (string[])["doorInfoChange", "portalInfoChange"])
        {
            _app.RegisterObserver(name, this, n => _calls.Add(n.Name));
        }

        // Both states are parsed in one call, yet only the door is announced; the portal must not
        // appear under portalInfoChange.
        _app.RetrieveProxy<RoomElementInfoChangeProxy>()!
            .ParseData([new() { Type = MapElementType.PortalArea }, new() { Type = MapElementType.DoorArea }]);

        Assert.Equal(["doorInfoChange"], _calls);
    }

    void Refuse(int body) => throw new FormatException($"{body}");

    /// <summary>
    /// Holds a handler in a base class, to prove that the search for attributes also covers
    /// inherited methods that are not public.
    /// </summary>
    class Hearing : ControllerModule
    {
        public List<string> Calls { get; } = [];

        [ReceiveNoti("ping", priority: 1)]
        protected void Inherited(object body) => Calls.Add($"inherited {body}");
    }

    sealed class Listener : Hearing
    {
        [ReceiveNoti("ping", "loud", 2)]
        void Loud() => Calls.Add("loud");

        [ReceiveNoti("ping")]
        void Notice(Notification notice) => Calls.Add($"notice {notice.Name}");
    }

    sealed class View : BaseMediator
    {
        public bool Fails { get; init; }

        protected override void OnRegister()
        {
        }

        protected override void OnRemove()
        {
            if (Fails) throw new InvalidOperationException("cannot leave");
        }
    }

    /// <summary>
    /// Loading this empty module is enough to register the command and both proxies, since the
    /// attributes carry all it needs.
    /// </summary>
    [RequireCommand(typeof(Job))]
    [RequireProxy(typeof(RoomElementInfoChangeProxy))]
    [RequireProxy(typeof(Passing), keepAlive: false)]
    sealed class Worker : ControllerModule;

    [ReceiveNoti("work")]
    sealed class Job : BaseCommand
    {
        public override void Execute(Notification notification) => ((List<string>)notification.Body!).Add("command");
    }

    [RequireDU(typeof(Unit))]
    sealed class Passing : BaseProxy
    {
        [ReceiveNoti("work")]
        void Hear(List<string> calls) => calls.Add("proxy");
    }

    sealed class Unit : BaseDataUnit;
}
