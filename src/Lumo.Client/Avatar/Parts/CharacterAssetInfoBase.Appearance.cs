using System.Globalization;
using Lumo.AssetBundles;
using static Lumo.Character.CharacterAssetInfoBase.AssetConfigInfoType;

namespace Lumo.Character;

// Between appearance entries and materials. An entry that merely does not fit this part counts as applied, so that the
// rest of a saved look still shows.
public partial class CharacterAssetInfoBase
{
    const string ByIndex = "mat:";

    readonly Dictionary<(Material Material, string Property), Texture> _loadedTextures = [];
    List<Renderer>? _renderers;

    List<Renderer> Renderers => _renderers ??= Below<Renderer>();

    /// <summary>Applies the entries one after another; those before a failed one stay applied.</summary>
    public virtual async Task<bool> ApplyConfig(AssetConfig? assetConfig, AssetLoadMode assetLoadMode, bool failOnError)
    {
        if (assetConfig == null) return false;
        foreach (var entry in assetConfig.config?.ToArray() ?? [])
        {
            var applied = await DoApplyConfigEntry(entry, assetLoadMode);
            if (!Alive || (!applied && failOnError)) return false;
        }

        return true;
    }

    public virtual Task<bool> ApplyConfigEntry(AssetConfigEntry? assetConfigEntry, AssetLoadMode assetLoadMode) =>
        DoApplyConfigEntry(assetConfigEntry, assetLoadMode);

    public async Task<bool> DoApplyConfigEntry(AssetConfigEntry? entry, AssetLoadMode assetLoadMode)
    {
        if (entry?.key is not { Length: > 0 } key)
            return Warn("ApplyConfig error: entry == null or entry.key is empty", true);
        if (FindConfigInfoEntryByKey(key) is not { } info)
            return Warn("ApplyConfig error: cfgInfo not found. key = " + key, true);
        if (info.mode != AssetConfigInfoMode.shader_property) return true;
        if (Address.Of(key) is not var (target, selector, property))
            return Warn("ApplyConfigEntry error, key not valid: " + key, false);
        if (Renderers.Find(found => found && Cleaned(found.Name) == target).OrNull() is not { } renderer)
            return Warn("ApplyConfigEntry error, target not found :" + target, false);
        if (Select(renderer.Materials, selector, key).OrNull() is not { } material)
            return Warn("ApplyConfigEntry error, material not found: " + key, true);
        if (!material.Has(property)) return Warn("ApplyConfigEntry error, shader property not found: " + key, true);

        try
        {
            if (info.type == type_texture_name) return await SetTexture(material, property, entry, assetLoadMode);
            Write(material, property, info.type, entry.value);
        }
        catch (Exception e)
        {
            AvatarLog.Failure(e);
        }

        return true;
    }

    /// <summary>What the material holds now, as value text.</summary>
    public string? GetConfigValueDirectByKey(string? key)
    {
        const string Error = "GetConfigValueDirectByKey error, ";
        if (string.IsNullOrEmpty(key)) return null;
        if (FindConfigInfoEntryByKey(key) is not { mode: AssetConfigInfoMode.shader_property } info) return null;
        if (Address.Of(key) is not var (target, selector, property))
            return Warn<string?>(Error + "key not valid: " + key, null);
        if (Renderers.Find(found => found && found.Name == target).OrNull() is not { } renderer)
            return Warn<string?>(Error + "target object not found: " + target, null);
        if (Named(renderer.SharedMaterials, selector).OrNull() is not { } material)
            return Warn<string?>(Error + "material not found: " + key, null);
        return material.Has(property)
            ? Read(material, property, info.type)
            : Warn<string?>(Error + "shader property not found: " + key, null);
    }

    /// <summary>Gives back the textures that entries have loaded.</summary>
    internal void ReleaseTextures()
    {
        foreach (var texture in _loadedTextures.Values) AssetManager.Instance.OrNull()?.DestroyInstance(texture);
        _loadedTextures.Clear();
    }

    protected override void OnDestroyed() => ReleaseTextures();

    static T Warn<T>(string text, T result)
    {
        EngineLog.Warn(text);
        return result;
    }

    static Material? Select(Material[] materials, string selector, string key)
    {
        if (!selector.StartsWith(ByIndex, StringComparison.Ordinal)) return Named(materials, selector);
        return int.TryParse(selector[ByIndex.Length..], CultureInfo.InvariantCulture, out var index)
            ? materials.ElementAtOrDefault(index)
            : Warn<Material?>("ApplyConfigEntry error, material accessor parse error: " + key, null);
    }

    static Material? Named(Material[] materials, string name) =>
        Array.FindLast(materials, material => material && material.Name.Replace("(Instance)", "").Trim() == name);

    static void Write(Material material, string property, AssetConfigInfoType type, string? value)
    {
        var (scale, offset) = (material.GetTextureScale(property), material.GetTextureOffset(property));
        switch (type)
        {
            case type_float:
                material.SetFloat(property, Number(value));
                break;
            case type_integer:
                material.SetInt(property, int.Parse(value ?? "", CultureInfo.InvariantCulture));
                break;
            case type_color when ColorUtility.GetColorFromValue(value, out var color):
                material.SetColor(property, color);
                break;
            case type_bool:
                material.SetFloat(property, value == "0" ? 0 : 1);
                material.SetSwitch(property.ToUpperInvariant() + "_ON", value != "0");
                break;
            case type_texture_scale_x or type_texture_scale_y:
                scale[type - type_texture_scale_x] = Number(value);
                material.SetTextureScale(property, scale);
                break;
            case type_texture_offset_x or type_texture_offset_y:
                offset[type - type_texture_offset_x] = Number(value);
                material.SetTextureOffset(property, offset);
                break;
        }
    }

    static string? Read(Material material, string property, AssetConfigInfoType type)
    {
        return type switch
        {
            type_float => Text(material.GetFloat(property)),
            type_integer => material.GetInt(property).ToString(CultureInfo.InvariantCulture),
            type_color => ColorUtility.GetColorValue(material.GetColor(property)),
            type_texture_name => material.GetTexture(property).OrNull()?.Name,
            type_bool => material.GetFloat(property) == 0 ? "0" : "1",
            type_texture_scale_x => Text(material.GetTextureScale(property).X),
            type_texture_scale_y => Text(material.GetTextureScale(property).Y),
            type_texture_offset_x => Text(material.GetTextureOffset(property).X),
            type_texture_offset_y => Text(material.GetTextureOffset(property).Y),
            _ => null,
        };

        static string Text(float number) => number.ToString(CultureInfo.InvariantCulture);
    }

    async Task<bool> SetTexture(Material material, string property, AssetConfigEntry entry, AssetLoadMode mode)
    {
        if (string.IsNullOrEmpty(entry.value))
        {
            Exchange(material, property, null);
            return true;
        }

        if (material.GetTexture(property).OrNull()?.Name == entry.value) return true;

        var assets = AssetManager.Instance;
        if ((await assets.LoadAssetAsync<Texture>(entry.value, mode)).asset.OrNull() is not { } texture)
            return Warn($"ApplyConfigEntry error, texture not found: key = {entry.key}, value = {entry.value}", false);
        if (!Alive)
        {
            assets.DestroyInstance(texture);
            return false;
        }

        Exchange(material, property, texture);
        return true;
    }

    /// <summary>Takes the texture over, and gives back the one that an earlier entry has loaded.</summary>
    void Exchange(Material material, string property, Texture? texture)
    {
        material.SetTexture(property, texture);
        if (_loadedTextures.Remove((material, property), out var former)) AssetManager.Instance.DestroyInstance(former);
        if (texture) _loadedTextures[(material, property)] = texture;
    }

    sealed record Address(string Renderer, string Material, string Property)
    {
        public static Address? Of(string key) => key.Split('/') is [var renderer, var material, var property]
            ? new(renderer, material, property.Split(':')[0])
            : null;
    }
}
