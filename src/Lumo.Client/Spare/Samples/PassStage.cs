namespace Lumo;

/// <summary>S shows the stage, H hides it, P puts it under the target.</summary>
public class PassStage : Component
{
    public SceneObject? stage;
    public Node? target;

    protected override void OnFrame()
    {
        if (!stage) return;
        if (Input.KeyDown(Key.S)) stage.Active = true;
        if (Input.KeyDown(Key.H)) stage.Active = false;
        if (Input.KeyDown(Key.P) && target) stage.Node.SetParent(target, keepWorld: false);
    }
}
