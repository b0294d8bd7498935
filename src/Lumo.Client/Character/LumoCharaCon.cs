using Com.Orvin.Protobuf.World;
using Lumo.App.Data;
using Lumo.AssetBundles;
using Lumo.Interaction;

namespace Lumo.Character;

/// <summary>
/// On the root of every avatar: says whose it is, leads to its components, and takes it through its load.
/// </summary>
public class LumoCharaCon : Component, IAvatarFrame
{
    /// <summary>For so long an avatar stays away until it can appear dressed.</summary>
    const float DressingSeconds = 5;

    Node? _headTopPoint;

    public CharacterAssetController? assetController { get; private set; }

    public CharacterAnimationController? animationController { get; private set; }

    public CharacterMovementController? movementController { get; private set; }

    public CharacterBehaviorController? behaviorController { get; private set; }

    public FaceCatchDataSource? faceDataSource { get; private set; }

    /// <summary>None while nothing can be done with others.</summary>
    public InteractionPlayerController? interactionController { get; private set; }

    public long UserId { get; set; }

    public FriendStatus FriendStatus { get; set; }

    public OnlineStatus OnlineStatus { get; } = new();

    /// <summary>Until all of it is there, the second stage too.</summary>
    public bool IsLoading { get; set; }

    /// <summary>The body is there and animated. Never cleared.</summary>
    public bool PrepareFinish { get; set; }

    /// <summary>It is whole, and drawn wherever a camera has it in view.</summary>
    public bool IsShown => assetController.OrNull()?.loadStatus == CharacterAssetController.CharacterLoadStatus.Success
        && Get<CullGroup>()!.GetReady();

    /// <summary>None until the body is there.</summary>
    public Node? HeadTopPoint => _headTopPoint
        ? _headTopPoint
        : _headTopPoint = assetController.OrNull()?.bodyBoneMap.GetValueOrDefault("AccNode_HeadUpper");

    public InteractionBaseController? GetInteractionBaseController() => Get<InteractionBaseController>();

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
    /// <param name="defaultCharacter">When parts are long in coming, a plain figure shows until then.</param>
    /// <param name="loadToken">Cancels.</param>
    public async Task<bool> LoadAndPrepareCharacter(
        CharacterConfig? config, bool defaultCharacter = false, CancellationToken loadToken = default)
    {
        IsLoading = true;
        try
        {
            await Wait.FrameEnd();
            await Wait.FrameEnd();

            // Takes its turn, as each of a crowd begins with some milliseconds of work.
            await Task.Yield();
            if (config == null || !Alive) return false;
            if (!assetController && !InitAssetController())
            {
                EngineLog.Warn("CharacterAssetController not found");
                return false;
            }

            using var parts = new PartsInAdvance(config, download: true);
            if (defaultCharacter) defaultCharacter = !await Come(parts, loadToken);
            if (!Alive) return false;
            var loaded = await assetController!.LoadCharacterConfig(
                config, AssetLoadMode.Silent, failOnAssetError: true, defaultCharacter, loadToken);
            if (!loaded) return false;
            movementController.OrNull()?.SetMovementMultiplier(assetController.characterBodyInfo.LegLength);
            await Wait.FrameEnd();
            PrepareFinish = true;
            return Alive && (!defaultCharacter || await LoadAndPrepareAccessory(config, loadToken));
        }
        finally
        {
            IsLoading = false;
        }
    }

    /// <summary>Whether all parts are there so soon that nobody misses the avatar.</summary>
    static async Task<bool> Come(PartsInAdvance parts, CancellationToken stop)
    {
        var end = Clock.Real + DressingSeconds;
        await Wait.Until(() => parts.AreThere.IsCompleted || stop.IsCancellationRequested || Clock.Real > end);
        return parts.AreThere is { IsCompletedSuccessfully: true, Result: true };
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
        movementController.OrNull()?.SetMovementMultiplier(legLength);

    public void SetCapsuleDimensions(float radius, float height, float center) =>
        movementController.OrNull()?.SetCapsuleDimensions(radius, height, center);

    /// <summary>Where it stands on the ground, in whole tens of metres: "[10, -90]".</summary>
    public string GetSimplePosition() =>
        $"[{(int)(Node.Position.X * 0.1f) * 10}, {(int)(Node.Position.Z * 0.1f) * 10}]";

    /// <summary>A block of lines for the log.</summary>
    public string GetLog() => $"\r{{userId: {UserId} {(UserId == CharacterManager.OwnId ? ", （自己）" : "")}\n{DescribeUser()}"
        + $"加载状态: {assetController.OrNull()?.loadStatus}, {assetController.OrNull()?.loadProgress}\n"
        + $"是否使用脸捕: {faceDataSource.OrNull()?.M_FaceCatchState}\n"
        + $"观察对象: {behaviorController.OrNull()?.Watched}\n{movementController.OrNull()?.GetLog()}"
        + $"{interactionController.OrNull()?.GetLog()}\r}} ";

    protected override void OnCreated()
    {
        InitAssetController();
        movementController = Get<CharacterMovementController>();
        movementController.OrNull()?.Register(this);
        animationController = Get<CharacterAnimationController>();
        animationController.OrNull()?.Register(this);
        behaviorController = Get<CharacterBehaviorController>();
        behaviorController.OrNull()?.Register(this);
        faceDataSource = Get<FaceCatchDataSource>();
        interactionController = Get<InteractionPlayerController>();
        interactionController.OrNull()?.Register(this);
    }

    string DescribeUser()
    {
        var data = DataManager.Instance;
        if (UserId == CharacterManager.OwnId && data.userInfo is { } own)
        {
            return $"用户名: {own.name}\n好友数量: {own.friendsCount}\n金币数量: {data.GetUserCoinsCount()}\n"
                + $"钻石数量: {data.GetUserDiamondsCount()}\n";
        }

        return UserDataManager.Instance.GetData(UserId) is { } user
            ? $"用户名: {user.name}\n好友状态: {FriendStatus}\n亲密度: {user.friendshipScore}\n亲密度等级: {user.friendshipLevel}\n"
            : "";
    }

    // After every load, since rig and clips belong to the body's bundle and go with it.
    void PrepareAnimation()
    {
        if (animationController && assetController!.bodyAssetInfo.OrNull() is { } body)
        {
            animationController.avatar = body.defaultAvatar;
            animationController.Init(
                body.defaultAnimatorController, body.IdleCount, body.WalkCount, body.RunCount, body.AFKCount);
        }

        assetController!.UpdateBodyTransform(true);
    }
}
