namespace Lumo;

/// <summary>Keeps the bounds of a cloth's skin at those of its mesh.</summary>
public class FixClothBounds : Component
{
    SkinRenderer? skinnedMeshRenderer;

    protected override void OnStarted() => skinnedMeshRenderer = Get<SkinRenderer>();

    protected override void OnEnabled() => Camera.AfterRender += Fix;

    protected override void OnDisabled() => Camera.AfterRender -= Fix;

    void Fix(Camera camera)
    {
        if (skinnedMeshRenderer && skinnedMeshRenderer.Mesh)
        {
            skinnedMeshRenderer.LocalBounds = skinnedMeshRenderer.Mesh.Bounds;
        }
    }
}
