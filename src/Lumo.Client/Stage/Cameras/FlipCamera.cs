namespace Lumo;

/// <summary>Mirrors the picture of its object's camera while it is there.</summary>
public class FlipCamera : Component
{
    public bool flipX, flipY, flipZ;

    Camera _targetCamera;

    protected override void OnCreated()
    {
        _targetCamera = Get<Camera>()!;
        Camera.BeforeRender += Flip;
    }

    protected override void OnDestroyed()
    {
        Camera.BeforeRender -= Flip;
        if (!_targetCamera) return;
        _targetCamera.ResetMatrices();
        _targetCamera.MirrorFaces = false;
    }

    void Flip(Camera camera)
    {
        if (camera != _targetCamera) return;
        camera.ResetMatrices();
        camera.Projection = Matrix4x4.CreateScale(flipX ? -1 : 1, flipY ? -1 : 1, flipZ ? -1 : 1) * camera.Projection;
        camera.MirrorFaces = flipX ^ flipY ^ flipZ;
    }
}
