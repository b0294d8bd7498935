using Lumo.App.Data;

namespace Lumo.Character;

/// <summary>All avatars in the scene, by user id. It owns those that it makes.</summary>
public partial class CharacterManager : MonoSingleton<CharacterManager>
{
    const int OwnLayer = 7;

    readonly OrderedDictionary<long, LumoCharaCon> _characterDict = [];
    readonly OrderedDictionary<long, CharacterLoadingData> _loadingCharacters = [];
    readonly List<LumoCharaCon> _waitUpdateCharacter = [], _tempUpdateCharacter = [];
    SceneObject? _characterTemplate;

    /// <summary>The own avatar's assembler, also while it is loading.</summary>
    public CharacterAssetController? SelfAssetController => GetController().OrNull()?.assetController;

    internal static long? OwnId => DataManager.Instance.userInfo?.id;

    /// <summary>Whose avatars are loaded, then whose are on their way.</summary>
    IEnumerable<long> UserIds => _characterDict.Keys.Union(_loadingCharacters.Keys);

    /// <summary>Call it after signing in.</summary>
    public void Init() => CharacterBubbleManager.Instance.Init();

    /// <summary>The own avatar; none while nobody is signed in.</summary>
    public LumoCharaCon? GetController() => OwnId is { } own ? GetController(own) : null;

    /// <summary>Loaded or still loading.</summary>
    public LumoCharaCon? GetController(long userId) =>
        _characterDict.GetValueOrDefault(userId).OrNull()
            ?? _loadingCharacters.GetValueOrDefault(userId)?.character.OrNull();

    /// <summary>The loaded ones, then those that are still loading.</summary>
    public List<LumoCharaCon> GetControllers() =>
        [.. _characterDict.Values.Union(_loadingCharacters.Values.Select(load => load.character))
            .Where(avatar => avatar)];

    /// <summary>Somebody else within so many metres.</summary>
    public LumoCharaCon? GetNeighbour(LumoCharaCon avatar, float metres)
    {
        foreach (var other in _characterDict.Values)
        {
            if (!other || other == avatar) continue;
            if (Vector3.Distance(other.Node.Position, avatar.Node.Position) < metres) return other;
        }

        return null;
    }

    public bool IsLoading(long userId) => _loadingCharacters.ContainsKey(userId);

    public SceneObject? GetLocalCharacterObject() => GetController().OrNull()?.Object;

    /// <summary>0 when it is nobody's.</summary>
    public long GetCharacterUserId(SceneObject? character) =>
        _characterDict.FirstOrDefault(entry => entry.Value && entry.Value.Object == character).Key;

    /// <summary>
    /// Makes the user's avatar. If it is on its way, this only waits for it; if it is there, it is only moved.
    /// </summary>
    /// <param name="userId">Above 0.</param>
    /// <param name="position">In the world.</param>
    /// <param name="config">Becomes its live record.</param>
    /// <param name="defaultCharacter">A plain figure shows until the parts have come.</param>
    public async Task<bool> CreatePlayer(
        long userId, Vector3 position, CharacterConfig? config, bool defaultCharacter = false)
    {
        if (userId < 1) return false;
        while (_loadingCharacters.TryGetValue(userId, out var running))
        {
            // A user who left and came straight back must not share the fate of the cancelled load, unless it has left
            // again.
            var timesLeft = running.TimesLeft;
            while (_loadingCharacters.GetValueOrDefault(userId) == running) await Wait.FrameEnd();
            if (running.TimesLeft != timesLeft) return false;
            if (timesLeft == 0) return _characterDict.ContainsKey(userId);
        }

        if (_characterDict.GetValueOrDefault(userId).OrNull() is not { } present)
            return await LoadPlayer(userId, position, config, defaultCharacter);

        DebugTool.D($"刚创建并加载完成其他玩家的初始位置! {position}");
        present.movementController!.SetPosition(position, true);
        return true;
    }

    /// <summary>
    /// The same for somebody else, who looks as their program says. Who cannot be made so gets the default avatar: nobody is
    /// among the others unseen, or keeps them waiting.
    /// </summary>
    /// <param name="isHere">False once they have left.</param>
    public async Task<bool> CreateOther(
        long userId, Vector3 position, CharacterConfig? config, Func<bool> isHere, bool defaultCharacter = false)
    {
        if (await CreatePlayer(userId, position, config, defaultCharacter)) return true;
        var plain = await DataManager.Instance.GetDefaultCharacter();
        return isHere() && await CreatePlayer(userId, position, plain, defaultCharacter);
    }

    public void CancelLoadChanacter(long userId) => _loadingCharacters.GetValueOrDefault(userId)?.Cancel();

    /// <summary>
    /// An avatar that belongs to nobody yet; none when it fails to load. Hidden while the main camera is off.
    /// </summary>
    public async Task<LumoCharaCon?> CreateTemporaryPlayer(Vector3 position, CharacterConfig? config)
    {
        var avatar = NewAvatar("Character(Temp)", Vector3.Zero);
        if (!await Load(avatar, config, defaultCharacter: false, CancellationToken.None)) return null;

        avatar.movementController!.SetPosition(position, true);
        if (App.App.MainCameraObject.OrNull() is { Active: false })
        {
            // It takes up its pose first, so that it is ready when it is shown.
            for (var i = 0; i < 3; i++) await Wait.FrameEnd();
            if (avatar) avatar.Object.Active = false;
        }

        return avatar.OrNull();
    }

    /// <summary>The temporary avatar takes the place of that user's, if the user has one.</summary>
    public void ChangeToTemporaryPlayer(long formerUserId, LumoCharaCon? tempChar)
    {
        if (!tempChar)
        {
            DebugTool.Log(DebugTool.Format.warning, "ChangeToTemporaryPlayer", "tempChar is null !");
            return;
        }

        if (!_characterDict.TryGetValue(formerUserId, out var former) || former == tempChar) return;
        Discard(former);
        _characterDict[formerUserId] = tempChar;
        (tempChar.UserId, tempChar.Name, tempChar.Object.Active) = (formerUserId, "Character" + formerUserId, true);
    }

    public void DestroyTemporaryPlayer(LumoCharaCon? tempChar) => Discard(tempChar);

    /// <summary>Also cancels a load of that user's avatar.</summary>
    public void DestroyPlayer(long userId)
    {
        CharacterBubbleManager.Instance.ClearAll(userId);
        CancelLoadChanacter(userId);
        if (!_characterDict.TryGetValue(userId, out var avatar)) return;

        if (avatar) avatar.interactionController.OrNull()?.Exit();
        else EngineLog.Info("Exception:controller has been destroyed... " + userId);
        Discard(avatar);
        _characterDict.Remove(userId);
        EngineLog.Info("DestroyPlayer: " + userId);
    }

    public void DestroyOther()
    {
        foreach (var userId in UserIds.Where(id => id != OwnId).ToArray()) DestroyPlayer(userId);
    }

    /// <summary>Destroys every avatar, the own one too, and cancels the loads that are under way.</summary>
    public void UnLoad()
    {
        EngineLog.Info("执行复原角色");
        ResetSelf();
        foreach (var userId in UserIds.ToArray())
        {
            EngineLog.Info("执行删除");
            DestroyPlayer(userId);
        }
    }

    /// <summary>Returns the own avatar to the origin and to its neutral state.</summary>
    public void ResetSelf()
    {
        if (GetController().OrNull() is not { } own) return;
        own.behaviorController!.WorldMode(false);
        own.movementController!.SetPositionAndRotation(Vector3.Zero, Quaternion.Identity, true);
        own.movementController.SyncMovement(false);
        own.interactionController.OrNull()?.statefulMultiController.OrNull()?.DisconnectFromTeam();
        own.interactionController.OrNull()?.BackToDefault();
        own.animationController!.ResetAll();

        // Places that are full of people switch it off.
        own.faceDataSource.OrNull()?.StopWatching(false);
    }

    /// <summary>Has the avatar's interaction refreshed in the next frame.</summary>
    public void RegisterUpdateCharacter(LumoCharaCon character)
    {
        if (!_waitUpdateCharacter.Contains(character)) _waitUpdateCharacter.Add(character);
    }

    /// <summary>Finds the other users who have an avatar but are no longer present; destroys nothing.</summary>
    public void DiffCharacters(IReadOnlyCollection<ulong> present, out List<long> removeList)
    {
        removeList = [.. UserIds.Reverse().Where(id => id != OwnId && !present.Contains((ulong)id))];
        DebugTool.D("DiffCharacters: Total => " + DebugTool.GetList(present));
        DebugTool.D("DiffCharacters: Leave => " + DebugTool.GetList(removeList));
    }

    public override string ToString() => "==================Characters==================\n\n"
        + string.Concat(_characterDict.Values.Where(avatar => avatar)
            .Select(avatar => avatar.GetLog().Replace("\n", "\n   ")));

    protected override void OnFrame()
    {
        if (_waitUpdateCharacter.Count == 0) return;
        _tempUpdateCharacter.Clear();
        _tempUpdateCharacter.AddRange(_waitUpdateCharacter);
        _waitUpdateCharacter.Clear();
        foreach (var avatar in _tempUpdateCharacter)
        {
            avatar.OrNull()?.interactionController.OrNull()?.UpdateSelfInteraction();
        }
    }

    static void Discard(LumoCharaCon? avatar)
    {
        if (!avatar) return;
        if (avatar.assetController) avatar.assetController.DestroyCharacter();
        else Destroy(avatar.Object);
    }

    /// <summary>However it fails, the avatar is gone afterwards.</summary>
    static async Task<bool> Load(
        LumoCharaCon avatar, CharacterConfig? config, bool defaultCharacter, CancellationToken stop)
    {
        var loaded = false;
        try
        {
            return loaded = await avatar.LoadAndPrepareCharacter(config, defaultCharacter, stop);
        }
        finally
        {
            if (!loaded) Discard(avatar);
        }
    }

    LumoCharaCon NewAvatar(string name, Vector3 position)
    {
        if (!_characterTemplate) _characterTemplate = Assets.Load<SceneObject>("Character");
        var root = App.App.Instance.OrNull()?.assetLoadRoot;
        var avatar = Copy(_characterTemplate!, position, Quaternion.Identity, root);
        avatar.Name = name;
        return avatar.Get<LumoCharaCon>()!;
    }

    async Task<bool> LoadPlayer(long userId, Vector3 position, CharacterConfig? config, bool defaultCharacter)
    {
        var avatar = NewAvatar("Character" + userId, position);
        avatar.UserId = userId;
        if (userId == OwnId) avatar.Object.Layer = OwnLayer;

        using var cancellation = new CancellationTokenSource();
        _loadingCharacters[userId] = new(avatar, cancellation);
        try
        {
            if (!await Load(avatar, config, defaultCharacter, cancellation.Token)) return false;
            _characterDict[userId] = avatar;
            await Wait.FrameEnd();
            await Wait.FrameEnd();
        }
        finally
        {
            _loadingCharacters.Remove(userId);
        }

        if (cancellation.IsCancellationRequested) DestroyPlayer(userId);
        return !cancellation.IsCancellationRequested;
    }

    sealed record CharacterLoadingData(LumoCharaCon character, CancellationTokenSource tokenSource)
    {
        public int TimesLeft { get; private set; }

        public void Cancel()
        {
            TimesLeft++;
            tokenSource.Cancel();
        }
    }
}
