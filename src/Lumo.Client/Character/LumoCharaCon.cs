using Com.Orvin.Protobuf.World;
using Lumo.AssetBundles;

namespace Lumo.Character;

/// <summary>
/// On the root of every avatar: says whose it is, leads to its components, and takes it through its load.
/// </summary>
public class LumoCharaCon : Component, IAvatarFrame
{
    Node? m_HeadTopPoint;

    public CharacterAssetController? assetController { get; private set; }

    public long UserId { get; set; }

    public FriendStatus FriendStatus { get; set; }

    /// <summary>Until all of it is there, the second stage too.</summary>
    public bool IsLoading { get; set; }

    /// <summary>The body is there and animated. Never cleared.</summary>
    public bool PrepareFinish { get; set; }

    /// <summary>None until the body is there.</summary>
    public Node? HeadTopPoint => m_HeadTopPoint
        ? m_HeadTopPoint
        : m_HeadTopPoint = assetController.OrNull()?.bodyBoneMap.GetValueOrDefault("AccNode_HeadUpper");

    public bool InitAssetController()
    {
        if (assetController) assetController.Assembled -= PrepareAnimation;
        assetController = Get<CharacterAssetController>();
        if (!assetController) return false;
        assetController.Register(this);
        assetController.Assembled += PrepareAnimation;
        return true;
    }

    /// <summary>
    /// Assembles the avatar without dialogs. When a part is missing or the token is cancelled, it is destroyed.
    /// </summary>
    /// <param name="config">Becomes its live record.</param>
    /// <param name="defaultCharacter">A plain figure shows until the parts have come.</param>
    /// <param name="loadToken">Cancels.</param>
    public async Task<bool> LoadAndPrepareCharacter(
        CharacterConfig? config, bool defaultCharacter = false, CancellationToken loadToken = default)
    {
        IsLoading = true;
        try
        {
            await Wait.FrameEnd();
            await Wait.FrameEnd();
            if (config == null || !Alive) return false;
            if (!assetController && !InitAssetController())
            {
                EngineLog.Warn("CharacterAssetController not found");
                return false;
            }

            var loaded = await assetController!.LoadCharacterConfig(
                config, AssetLoadMode.Silent, failOnAssetError: true, defaultCharacter, loadToken);
            if (!loaded) return false;
            await Wait.FrameEnd();
            PrepareFinish = true;
            return Alive && (!defaultCharacter || await LoadAndPrepareAccessory(config, loadToken));
        }
        finally
        {
            IsLoading = false;
        }
    }

    /// <summary>The second stage: exchanges the plain figure for the dressed avatar.</summary>
    public async Task<bool> LoadAndPrepareAccessory(CharacterConfig config, CancellationToken loadToken)
    {
        var avatar = assetController!;
        if (await avatar.DoInstantiateAccessory(config, loadToken, AssetLoadMode.Silent, failOnAssetError: true))
        {
            avatar.ShowAccessory();
            if (config.isDisableHairBack) avatar.DisableHairBack();
            await Wait.FrameEnd();
            await Wait.FrameEnd();
            if (Alive && !loadToken.IsCancellationRequested)
            {
                avatar.EnableAllCloth();
                return true;
            }
        }

        avatar.DestroyCharacter();
        return false;
    }

    public void SetMovementMultiplier(float legLength) =>
        Unbuilt.CharacterControl.SetMovementMultiplier(this, legLength);

    public void SetCapsuleDimensions(float radius, float height, float center) =>
        Unbuilt.CharacterControl.SetCapsuleDimensions(this, radius, height, center);

    /// <summary>Where it stands on the ground, in whole tens of metres: "[10, -90]".</summary>
    public string GetSimplePosition() =>
        $"[{(int)(Node.Position.X * 0.1f) * 10}, {(int)(Node.Position.Z * 0.1f) * 10}]";

    /// <summary>A block of lines for the log.</summary>
    public string GetLog() => $"\r{{userId: {UserId} {(UserId == CharacterManager.OwnId ? ", （自己）" : "")}\n"
        + $"加载状态: {assetController.OrNull()?.loadStatus}, {assetController.OrNull()?.loadProgress}\n\r}} ";

    protected override void OnCreated() => InitAssetController();

    // After every load, since rig and clips belong to the body's bundle and go with it.
    void PrepareAnimation()
    {
        if (assetController!.animator.OrNull() is { } animator && assetController.bodyAssetInfo.OrNull() is { } body)
            (animator.Rig, animator.Graph) = (body.defaultAvatar, body.defaultAnimatorController);
        assetController.UpdateBodyTransform(true);
    }
}
