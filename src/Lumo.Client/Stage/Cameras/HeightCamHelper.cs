namespace Lumo;

/// <summary>Frames a fixed height, so that the avatar is seen to grow and shrink.</summary>
public class HeightCamHelper : VirtualCamHelper
{
    public float solidHeight;

    SceneObject? solidTarget;

    protected override float FramedHeight => solidHeight;

    protected override float Pitch => FixedPitch;

    protected override void OnEnabled()
    {
        solidTarget = new SceneObject(nameof(solidTarget), App.App.Instance.OrNull()?.assetLoadRoot);
        solidTarget.Node.Position = Vector3.UnitY * (solidHeight / 2);
        _cineCamera.Follow = _cineCamera.Aim = solidTarget.Node;
        DoScale();
        if (fingerTouch) Gestures.Listen();
    }

    protected override void OnDisabled()
    {
        Destroy(solidTarget);
        base.OnDisabled();
    }
}
