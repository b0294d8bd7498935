using System.Text.Json;
using Lumo.AssetBundles;
using Lumo.Character;

namespace Lumo.App.Data;

// The current avatar, and the configurations that come with the content.
public partial class DataManager
{
    const string DefaultCharacterAsset = "cf_toon_default_character_config";

    /// <summary>A new copy each time. None while busy, and while the account has no avatar.</summary>
    public CharacterConfig? GetCurrentCharacterConfig() => loading ? null : ReadConfig(bodyParameter?.body);

    public long GetCurrentCharacterBodyId() => bodyParameter?.id ?? -1;

    /// <summary>The JSON of a <see cref="UserBodyParameter"/>; without an id, of the current one.</summary>
    public Task<ResultWithCodeAndData<string>> GetBody(string? bodyId = null) =>
        Retry(() => Http.GetBody(bodyId), reply => reply.Ok);

    /// <summary>
    /// Makes another of the account's avatars the current one. After false the former one is still held.
    /// </summary>
    public async Task<bool> SetBody(long bodyId, UserBodyParameter? userBodyParameter)
    {
        if (loading) return false;

        // Checked first, so that the server never switches to an avatar that the client then turns down.
        if (userBodyParameter == null || (userBodyParameter.body is { Length: > 0 } text && ReadConfig(text) == null))
        {
            EngineLog.Warn($"切换角色失败：body {bodyId} holds no avatar configuration.");
            return false;
        }

        using var operation = new Operation(this);
        var reply = await Retry(() => Http.SetBody(bodyId), reply => reply.data);
        if (!reply.data || operation.CutOff) return false;
        bodyParameter = userBodyParameter;
        return true;
    }

    /// <summary>
    /// Stores a text for the current avatar on the server alone. Thumbnail and id are always the held ones.
    /// </summary>
    public async Task<bool> UpdateBody(string? body, string? bodyThumbnail = null, string? bodyId = null)
    {
        if (string.IsNullOrEmpty(body))
        {
            EngineLog.Warn("身体参数为空");
            return false;
        }

        if (bodyParameter is not { } held) return false;
        var reply = await Http.UpdateBodyParameter(
            new WwwForm { { "body", body }, { "bodyThumbnail", held.bodyThumbnail ?? "" }, { "bodyId", held.id } });
        if (reply.data) EngineLog.Info("更新身体参数成功");
        else EngineLog.Warn("更新身体参数失败");
        return reply.data;
    }

    public async Task<CharacterConfig?> GetDefaultCharacter() => ReadConfig(await GetDefaultCharacterJson());

    public Task<string?> GetDefaultCharacterJson() => LoadText(DefaultCharacterAsset);

    /// <summary>The configuration in the text asset of that name. None while busy.</summary>
    public async Task<CharacterConfig?> GetBodyConfig(string name) => loading ? null : ReadConfig(await LoadText(name));

    static async Task<string?> LoadText(string name) =>
        await AssetManager.Instance.LoadText(name) is { Length: > 0 } text ? text : null;

    /// <summary>None, with a line in the log, for a text that is no avatar.</summary>
    public static CharacterConfig? ReadConfig(string? text) => Read<CharacterConfig>(text);

    /// <inheritdoc cref="ReadConfig"/>
    public static UserBodyParameter? ReadBody(string? text) => Read<UserBodyParameter>(text);

    /// <inheritdoc cref="ReadConfig"/>
    public static List<UserBodyParameter>? ReadBodies(string? text) => Read<List<UserBodyParameter>>(text);

    /// <summary>What an outfit is made of.</summary>
    /// <param name="text">The server's answer.</param>
    public static CharacterConfig? ReadOutfit(string? text) => ReadConfig(Read<CustomizeSuitData>(text)?.suitConfig);

    static T? Read<T>(string? text) where T : class
    {
        try
        {
            return string.IsNullOrEmpty(text) ? null : JsonText.Read<T>(text);
        }
        catch (JsonException e)
        {
            EngineLog.Warn($"Unreadable {typeof(T).Name}: {e.Message}");
            return null;
        }
    }
}
