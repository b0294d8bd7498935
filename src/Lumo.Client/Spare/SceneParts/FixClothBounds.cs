namespace Lumo;

/// <summary>Keeps the bounds of a cloth's skin at those of its mesh.</summary>
public class FixClothBounds : Component
{
    SkinRenderer? _skinnedMeshRenderer;

    protected override void OnStarted() => _skinnedMeshRenderer = Get<SkinRenderer>();

    protected override void OnEnabled() => Camera.AfterRender += Fix;

    protected override void OnDisabled() => Camera.AfterRender -= Fix;

    void Fix(Camera camera)
    {
        if (_skinnedMeshRenderer && _skinnedMeshRenderer.Mesh)
        {
            _skinnedMeshRenderer.LocalBounds = _skinnedMeshRenderer.Mesh.Bounds;
        }
    }
}
