namespace Lumo;

/// <summary>
/// Opens for whoever enters its trigger, and lets an <see cref="InOutDisplay"/> show both sides meanwhile.
/// </summary>
public class DoorWindow_openclose : Component
{
    static readonly int Open = Animator.ParamId("Open"), Close = Animator.ParamId("Close");

    public SceneObject? inoutCtrl;

    InOutDisplay? inout_Ctrl;
    Animator anim;

    /// <summary>Called by the closing clip.</summary>
    public void closed()
    {
        if (!inout_Ctrl) return;
        inout_Ctrl.displaySet();
        inout_Ctrl.dooropen(false);
    }

    protected override void OnStarted()
    {
        inout_Ctrl = inoutCtrl.OrNull()?.Get<InOutDisplay>();
        anim = Get<Animator>()!;
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (inout_Ctrl)
        {
            inout_Ctrl.displayAll();
            inout_Ctrl.dooropen(true);
        }

        anim.Fire(Open);
    }

    protected override void OnTriggerExit(Collider other) => anim.Fire(Close);
}
