using Lumo.App.Data;
using Lumo.AssetBundles;
using static Lumo.Character.CharacterAssetInfoBase;

namespace Lumo.Character;

// Building an avatar from its record, and taking it apart again.
public partial class CharacterAssetController
{
    /// <summary>Body, head and shape, which progress counts besides the parts.</summary>
    const int FixedSteps = 3;

    /// <summary>
    /// Rises whenever the parts are given up, so that work which waited meanwhile knows that it is void.
    /// </summary>
    int _generation;

    static long _lastWaking;

    int _steps, _stepsDone;

    /// <summary>Loads, and destroys the avatar object when that fails or is cancelled.</summary>
    /// <inheritdoc cref="LoadCharacter"/>
    public async Task<bool> LoadCharacterConfig(
        CharacterConfig? config, AssetLoadMode loadMode = AssetLoadMode.Force, bool failOnAssetError = false,
        bool defaultCharacter = false, CancellationToken loadToken = default)
    {
        loadStatus = CharacterLoadStatus.Loading;
        var loading = LoadCharacter(config, loadMode, failOnAssetError, defaultCharacter, loadToken);
        var generation = _generation;
        if (!await loading)
        {
            var replaced = generation != _generation && loadStatus != CharacterLoadStatus.Failed;
            if (!replaced) DestroyCharacter();
            return false;
        }

        if (!defaultCharacter) EnableAllCloth();
        return true;
    }

    /// <summary>Replaces the avatar by that of the record, which it keeps and edits from now on.</summary>
    /// <param name="config">It needs at least one single-use part.</param>
    /// <param name="loadMode">Whether downloads show dialogs.</param>
    /// <param name="failOnAssetError">
    /// Else a part that is missing is replaced by the default avatar's, or left out.
    /// </param>
    /// <param name="defaultCharacter">
    /// Only a plain figure; <see cref="DoInstantiateAccessory"/> brings the rest.
    /// </param>
    /// <param name="loadToken">Makes it fail.</param>
    public async Task<bool> LoadCharacter(
        CharacterConfig? config, AssetLoadMode loadMode = AssetLoadMode.Force, bool failOnAssetError = false,
        bool defaultCharacter = false, CancellationToken loadToken = default)
    {
        if (config == null) return false;
        if (config.singleUseAssets is not { Count: > 0 })
        {
            EngineLog.Warn("CharacterConfig has null or empty singleUseAssets list");
            return false;
        }

        configChanged = false;
        BeginProgress(config);
        if (!defaultCharacter) Object.Active = false;
        ReleaseParts();
        animator = Get<Animator>();
        foreach (var name in baseCharRootTransforms)
            transformInfoTable[name] = new SceneObject(name, Node) { Active = !defaultCharacter }.Node;

        return await (defaultCharacter
            ? DoInstantiateDefaultCharacter(config, loadToken, loadMode, failOnAssetError)
            : DoInstantiateCharacter(config, loadToken, loadMode, failOnAssetError));
    }

    /// <summary>
    /// The second stage after a plain figure: puts on all parts, hidden until <see cref="ShowAccessory"/>.
    /// </summary>
    public Task<bool> DoInstantiateAccessory(
        CharacterConfig config, CancellationToken loadToken, AssetLoadMode loadMode, bool failOnAssetError) =>
        Attempt(new(this, config, loadMode, failOnAssetError, TwoStages: true, loadToken), LoadParts);

    /// <summary>Exchanges the plain figure for the finished avatar.</summary>
    public void ShowAccessory()
    {
        ShowBodyMeshes(own: true, plain: false);
        ShowHead(own: true);
        Show(bodyBoneMap.GetValueOrDefault("Joint_Root"), true);
        foreach (var name in baseCharRootTransforms) Show(transformInfoTable.GetValueOrDefault(name), true);
        foreach (var part in Parts) Show(part, true);
    }

    /// <summary>Builds the avatar again as it was last saved. Nobody needs to wait for it.</summary>
    public void ReloadConfig()
    {
        if (lastConfig != null) LoadCharacter(lastConfig.DuplicateConfig()).Forget();
    }

    /// <summary>Gives back all parts and destroys the avatar object.</summary>
    public void DestroyCharacter()
    {
        if (!Alive) return;
        EngineLog.Info($"DestroyCharacter: {Name}, LoadStatus{loadStatus}");
        Object.Active = false;
        ReleaseParts();
        Destroy(Object);
    }

    // An avatar that goes with its scene must not keep its bundles loaded.
    protected override void OnDestroyed() => ReleaseParts();

    static void Show(Component? component, bool shown)
    {
        if (component) component.Object.Active = shown;
    }

    static bool IsAttachmentNode(string name) =>
        name.StartsWith("AccNode", StringComparison.Ordinal) || name.StartsWith("a_n_", StringComparison.Ordinal);

    static void Rename(AssetConfig? entry, string former, string current)
    {
        if (entry?.assetName == former) entry.assetName = current;
    }

    static async Task FrameEnds(int count)
    {
        for (var i = 0; i < count; i++) await Wait.FrameEnd();
    }

    Task<bool> DoInstantiateCharacter(
        CharacterConfig config, CancellationToken stop, AssetLoadMode mode, bool strict) =>
        Attempt(new(this, config, mode, strict, TwoStages: false, stop), async job =>
        {
            if (!await LoadFigure(job) || !await LoadParts(job) || !await LoadShapes(job)) return false;
            Count(job);

            // The new skeleton and its shape settle before anybody sees them. To wake an avatar takes long, so those that
            // come together wake one after the other.
            await FrameEnds(2);
            while (_lastWaking == Clock.Frame) await Wait.FrameEnd();
            _lastWaking = Clock.Frame;
            return Finish(job);
        });

    Task<bool> DoInstantiateDefaultCharacter(
        CharacterConfig config, CancellationToken stop, AssetLoadMode mode, bool strict) =>
        Attempt(new(this, config, mode, strict, TwoStages: true, stop), async job =>
        {
            if (!await LoadFigure(job)) return false;
            ShowBodyMeshes(own: false, plain: true);
            ShowHead(own: false);
            Show(BodyRoot(), true);
            return await LoadShapes(job) && Finish(job);
        });

    /// <summary>Whatever ends the work without success, an exception too, leaves an empty avatar.</summary>
    async Task<bool> Attempt(LoadJob job, Func<LoadJob, Task<bool>> work)
    {
        var done = false;
        try
        {
            return done = await work(job) && !job.Ended;
        }
        finally
        {
            if (!done && !job.IsVoid) CleanUpFailure();
        }
    }

    async Task<bool> LoadFigure(LoadJob job)
    {
        var config = currentConfig = job.Config;
        config.CompleteSliders();
        Rename(config.bodyAsset, "p_cf_body_00", "CfOrvinBodyNew");
        Rename(config.headAsset, "p_cf_head_00", "CfOrvinHeadNew");
        defaultConfig ??= await DataManager.Instance.GetDefaultCharacter();

        if (job.Ended || !await LoadBody(job)) return false;
        if (BodyRoot().OrNull() is not { } root) return Fatal(job, "Cannot find body root");
        if (job.TwoStages) Show(root, false);
        if (!await LoadHead(job)) return false;
        MapBones(root, job);
        Count(job);
        return true;
    }

    async Task<bool> LoadBody(LoadJob job)
    {
        var entry = job.Config.bodyAsset;
        var loaded = await Instantiate<CharacterBodyAssetInfo>(entry?.assetName, job.Mode, job.Stop);
        if (loaded.asset.OrNull() is not { } body || Place(body) == null)
            return Fatal(job, "Fatal Error: Cannot load body asset " + entry?.assetName);

        bodyAssetInfo = body;
        if (job.TwoStages) ShowBodyMeshes(own: false, plain: false);
        clothColliders.AddRange(body.Below<SpringCollider>());
        springBoneColliders.AddRange(clothColliders.Where(collider => collider.Object.Active));
        if (!await Dress(body, entry, job)) return false;
        Count(job);
        return true;
    }

    async Task<bool> LoadHead(LoadJob job)
    {
        var loaded = await Instantiate<CharacterHeadAssetInfo>(job.Config.headAsset?.assetName, job.Mode, job.Stop);
        if (loaded.asset.OrNull() is not { } head || Place(head) == null)
            return Fatal(job, "Fatal Error: Cannot load head asset");

        headAssetInfo = head;
        return await Dress(head, job.Config.headAsset, job);
    }

    // Placing may drop entries of the record, so the loops walk copies.
    async Task<bool> LoadParts(LoadJob job)
    {
        foreach (var (type, entry) in job.Config.singleUseAssets.ToArray())
        {
            if (entry != null && !await LoadSingleUsePart(type, entry, job)) return false;
        }

        foreach (var entry in job.Config.accessoriesAssets.ToArray())
        {
            if (entry != null && !await LoadAccessory(entry, job)) return false;
        }

        return true;
    }

    async Task<bool> LoadSingleUsePart(AssetTypeKey type, AssetConfig entry, LoadJob job)
    {
        var (goesOn, part) = await LoadPart(entry.assetName, job);
        var standsIn = goesOn && !part;
        if (standsIn && defaultConfig?.singleUseAssets.GetValueOrDefault(type) is { } replacement)
            (goesOn, part) = await LoadPart(replacement.assetName, job);
        if (!goesOn || !part) return goesOn;

        if (!job.Config.singleUseAssets.TryGetValue(part.assetTypeKey, out var own))
        {
            EngineLog.Warn($"Key not found in singleUseAssets: {part.assetTypeKey}, this should not happen!");
            TakeOff(part);
            return true;
        }

        if (!standsIn && !await Dress(part, own, job)) return false;
        Complete(entry, part);
        Count(job);
        return true;
    }

    async Task<bool> LoadAccessory(AssetConfig entry, LoadJob job)
    {
        var (goesOn, part) = await LoadPart(entry.assetName, job);
        if (!goesOn || !part) return goesOn;
        if (!await Dress(part, entry, job)) return false;
        Count(job);
        return true;
    }

    /// <summary>The placed part, if there is one, and whether the load can go on.</summary>
    async Task<(bool GoesOn, CharacterAssetInfoBase? Part)> LoadPart(string? assetName, LoadJob job)
    {
        var loaded = await Instantiate<CharacterAssetInfoBase>(assetName, job.Mode, job.Stop);
        if (job.Ended || (loaded.code == AssetCode.Download.Incomplete && !undoing)) return (false, null);
        if (loaded.asset.OrNull() is not { } part || Place(part) == null)
        {
            EngineLog.Warn("Asset load failed: " + assetName);
            return (!job.FailOnAssetError, null);
        }

        if (job.TwoStages) Show(part, false);
        return (true, part);
    }

    /// <summary>A part that arrives when it is no longer wanted is given back at once.</summary>
    async Task<AssetLoadResult<T>> Instantiate<T>(string? assetName, AssetLoadMode mode, CancellationToken stop)
        where T : CharacterAssetInfoBase
    {
        var generation = _generation;
        var loaded = await AssetManager.Instance.InstantiateAsync<T>(assetName, Node, mode, stop);
        if (Alive && generation == _generation && !stop.IsCancellationRequested) return loaded;
        if (loaded.asset) Release(loaded.asset);
        return new(AssetCode.Canceled);
    }

    static async Task<bool> Dress(CharacterAssetInfoBase part, AssetConfig? entry, LoadJob job)
    {
        var applied = await part.ApplyConfig(entry, job.Mode, job.FailOnAssetError);
        if (job.Ended || (job.FailOnAssetError && !applied)) return false;
        Complete(entry, part);
        return true;
    }

    static bool Fatal(LoadJob job, string message)
    {
        if (!job.Ended) EngineLog.Error(message);
        return false;
    }

    bool Finish(LoadJob job)
    {
        if (job.Ended) return false;
        if (job.Config.isDisableHairBack) DisableHairBack();
        loadStatus = CharacterLoadStatus.Success;
        Object.Active = true;
        CalculateCollider(false);
        Assembled?.Invoke();
        if (animator) animator.Rebind();
        return true;
    }

    Node? BodyRoot() => bodyAssetInfo!.Node.Find("Joint_Root").OrNull() ?? bodyAssetInfo.Node.Find("cf_j_root");

    void MapBones(Node root, LoadJob job)
    {
        foreach (var bone in Tree(root))
        {
            if (!bodyBoneMap.TryAdd(bone.Name, bone)) EngineLog.Warn("Same bone name found in body: " + bone.Name);
            if (!IsAttachmentNode(bone.Name)) continue;
            transformInfoTable.TryAdd(bone.Name, bone);
            if (job.TwoStages) ScaleUniformly(bone);
        }
    }

    void ShowBodyMeshes(bool own, bool plain)
    {
        var meshes = bodyAssetInfo ? bodyAssetInfo.skinnedMeshInfos : [];
        Show(meshes.ElementAtOrDefault(0)?.skinnedMeshRenderer, own);
        Show(meshes.ElementAtOrDefault(1)?.skinnedMeshRenderer, plain);
    }

    void ShowHead(bool own)
    {
        Show(bodyBoneMap.GetValueOrDefault("Node_Default_Head"), !own);
        Show(bodyBoneMap.GetValueOrDefault("Node_Head"), own);
    }

    void BeginProgress(CharacterConfig config)
    {
        (loadStatus, loadProgress, _stepsDone) = (CharacterLoadStatus.Loading, 0, 0);
        _steps = config.singleUseAssets.Count + config.accessoriesAssets.Count + FixedSteps;
    }

    void CountStep() => loadProgress = (float)++_stepsDone / _steps;

    void Count(LoadJob job)
    {
        if (!job.TwoStages) CountStep();
    }

    void CleanUpFailure()
    {
        ReleaseParts();
        while (Node.Count > 0) DestroyNow(Node.Child(Node.Count - 1).Object);
        (currentConfig, loadStatus, loadProgress) = (null, CharacterLoadStatus.Failed, 0);
    }

    void ReleaseParts()
    {
        _generation++;
        DropShapes();
        Release([.. Parts]);
        foreach (var node in transformInfoTable.Values.Where(node => node)) DestroyNow(node!.Object);
        (bodyAssetInfo, headAssetInfo, shoeAssetInfo) = (null, null, null);
        bodyBoneMap.Clear();
        transformInfoTable.Clear();
        skinnedMeshInfoTable.Clear();
        springBoneColliders.Clear();
        clothColliders.Clear();
        singleUseAssets.Clear();
        accessoriesAssets.Clear();
        clothSimulations.Clear();
        meshRenderers.Clear();
    }

    sealed record LoadJob(
        CharacterAssetController Avatar, CharacterConfig Config, AssetLoadMode Mode, bool FailOnAssetError,
        bool TwoStages, CancellationToken Stop)
    {
        readonly int _generation = Avatar._generation;

        /// <summary>The avatar was destroyed, or another load has taken it over.</summary>
        public bool IsVoid => !Avatar.Alive || Avatar._generation != _generation;

        public bool Ended => IsVoid || Stop.IsCancellationRequested;
    }
}
