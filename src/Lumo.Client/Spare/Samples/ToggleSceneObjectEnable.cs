namespace Lumo;

/// <summary>The H key hides and shows an object.</summary>
public class ToggleSceneObjectEnable : Component
{
    public SceneObject _go;
    public bool _enabled = true;

    protected override void OnFrame()
    {
        if (Input.KeyDown(Key.H)) _go.Active = _enabled = !_enabled;
    }
}
