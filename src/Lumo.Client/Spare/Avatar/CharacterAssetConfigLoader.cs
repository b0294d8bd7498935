using System.Text.Json;
using Lumo.AssetBundles;
using Orvin.Foundation.Common;

namespace Lumo.Character;

/// <summary>Dresses a display avatar, which is nobody's, from a text asset. It sits beside the assembler.</summary>
public class CharacterAssetConfigLoader : Component
{
    static readonly Vector3 OutOfSight = new(10000, 0, 10000);

    public TextAsset? characterConfigAsset;

    /// <summary>Starts one load in its first frame.</summary>
    public bool autoLoad;

    /// <summary>None: the body's own.</summary>
    public AnimSource? defaultAnimatorController;

    Animator? _animator;

    public bool IsLoading { get; set; }

    /// <summary>Returns at once.</summary>
    public void LoadConfigAsync()
    {
        if (IsLoading) EngineLog.Warn("LoadConfigAsync is Invoking,will not load again....");
        else if (characterConfigAsset) Load(characterConfigAsset.Text).Forget();
    }

    protected override void OnLate()
    {
        if (!autoLoad) return;
        autoLoad = false;
        LoadConfigAsync();
    }

    static async Task<CharacterConfig?> Parse(string text)
    {
        try
        {
            return await Utility.Json.ToObjectAsync<CharacterConfig>(text);
        }
        catch (JsonException)
        {
            EngineLog.Error("characterConfigAsset is Invalid....");
            return null;
        }
    }

    async Task Load(string text)
    {
        IsLoading = true;
        try
        {
            if (await Parse(text) is { } config && Alive) await AssembleOutOfSight(config);
        }
        finally
        {
            IsLoading = false;
        }
    }

    async Task AssembleOutOfSight(CharacterConfig config)
    {
        if (_animator) (_animator.Graph, _animator.Rig) = (null, null);
        var (avatar, position, scale) = (Get<CharacterAssetController>()!, Node.Position, Node.LocalScale);
        (Node.Position, Node.LocalScale) = (OutOfSight, Vector3.One);
        try
        {
            if (!await avatar.LoadCharacterConfig(config, AssetLoadMode.Silent)) return;
            var body = avatar.bodyAssetInfo!;
            _animator = Get<Animator>().OrNull() ?? Add<Animator>();
            _animator.Rig = body.defaultAvatar;
            _animator.Graph = defaultAnimatorController.OrNull() ?? body.defaultAnimatorController;
            await Wait.FrameEnd();
        }
        finally
        {
            if (Alive) (Node.Position, Node.LocalScale) = (position, scale);
        }
    }
}
