namespace Lumo;

/// <summary>
/// Opens for whoever enters its trigger, and lets an <see cref="InOutDisplay"/> show both sides meanwhile.
/// </summary>
public class DoorWindow_openclose : Component
{
    static readonly int Open = Animator.ParamId("Open"), Close = Animator.ParamId("Close");

    public SceneObject? inoutCtrl;

    InOutDisplay? _inout_Ctrl;
    Animator _anim;

    /// <summary>Called by the closing clip.</summary>
    public void closed()
    {
        if (!_inout_Ctrl) return;
        _inout_Ctrl.displaySet();
        _inout_Ctrl.dooropen(false);
    }

    protected override void OnStarted()
    {
        _inout_Ctrl = inoutCtrl.OrNull()?.Get<InOutDisplay>();
        _anim = Get<Animator>()!;
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (_inout_Ctrl)
        {
            _inout_Ctrl.displayAll();
            _inout_Ctrl.dooropen(true);
        }

        _anim.Fire(Open);
    }

    protected override void OnTriggerExit(Collider other) => _anim.Fire(Close);
}
