namespace Lumo;

/// <summary>Mirrors the picture of its object's camera while it is there.</summary>
public class FlipCamera : Component
{
    public bool flipX, flipY, flipZ;

    Camera targetCamera;

    protected override void OnCreated()
    {
        targetCamera = Get<Camera>()!;
        Camera.BeforeRender += Flip;
    }

    protected override void OnDestroyed()
    {
        Camera.BeforeRender -= Flip;
        if (!targetCamera) return;
        targetCamera.ResetMatrices();
        targetCamera.MirrorFaces = false;
    }

    void Flip(Camera camera)
    {
        if (camera != targetCamera) return;
        camera.ResetMatrices();
        camera.Projection = Matrix4x4.CreateScale(flipX ? -1 : 1, flipY ? -1 : 1, flipZ ? -1 : 1) * camera.Projection;
        camera.MirrorFaces = flipX ^ flipY ^ flipZ;
    }
}
