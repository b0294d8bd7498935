namespace Lumo;

/// <summary>Frames a fixed height, so that the avatar is seen to grow and shrink.</summary>
public class HeightCamHelper : VirtualCamHelper
{
    public float solidHeight;

    SceneObject? _solidTarget;

    protected override float FramedHeight => solidHeight;

    protected override float Pitch => FixedPitch;

    protected override void OnEnabled()
    {
        _solidTarget = new SceneObject(nameof(_solidTarget), App.App.Instance.OrNull()?.assetLoadRoot);
        _solidTarget.Node.Position = Vector3.UnitY * (solidHeight / 2);
        _cineCamera.Follow = _cineCamera.Aim = _solidTarget.Node;
        DoScale();
        if (fingerTouch) Gestures.Listen();
    }

    protected override void OnDisabled()
    {
        Destroy(_solidTarget);
        base.OnDisabled();
    }
}
