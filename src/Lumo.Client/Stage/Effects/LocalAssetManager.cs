namespace Lumo.App;

/// <summary>What dresses the stage besides its background: the particle effect, and the stage camera.</summary>
public class LocalAssetManager : Singleton<LocalAssetManager>
{
    public ProduceEffectParticle M_Particle { get; } = new();

    /// <summary>None without the start scene.</summary>
    public CameraController? M_Camera => field = field.OrNull() ?? CameraManager.Instance.GetController();

    public Task<bool> SetNewEffect(ProduceAssetModel parseData) => M_Particle.SetNewEffect(parseData);

    public async Task<bool> SetNewFilter(ProduceAssetModel parseData) =>
        M_Camera.OrNull() is { } camera && await camera.SetNewFilter(parseData);

    public async Task<bool> SetCameraAction(ProduceAssetModel parseData) =>
        M_Camera.OrNull() is { } camera && await camera.SetNewCameraShot(parseData);
}
