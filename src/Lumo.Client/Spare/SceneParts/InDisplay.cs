namespace Lumo;

/// <summary>A trigger that counts as inside for an <see cref="InOutDisplay"/>.</summary>
public class InDisplay : Component
{
    public SceneObject inoutCtrl;

    InOutDisplay Display => inoutCtrl.Get<InOutDisplay>()!;

    protected override void OnTriggerEnter(Collider other) => Display.inAddTrigger(1);

    protected override void OnTriggerExit(Collider other) => Display.inAddTrigger(-1);
}
