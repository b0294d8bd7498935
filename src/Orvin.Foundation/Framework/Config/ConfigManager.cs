using Orvin.Framework.LocalFile;

namespace Orvin.Framework.Config;

/// <summary>
/// Reads configuration files from the user's data folder, the packaged files (asynchronously only) or the resources, in
/// this order, and writes them to the first. Malformed JSON is the caller's exception.
/// </summary>
[RequireModule(typeof(LocalFileManager))]
public class ConfigManager : AppModuleSingleton<ConfigManager>
{
    ILocalFileGroup _fileGroup;

    public string? LoadConfigText(string fileName) => _fileGroup.ReadFile<string>(fileName);

    public Task<string?> LoadConfigTextAsync(string fileName) => _fileGroup.ReadFileAsync<string>(fileName);

    public T? LoadConfigData<T>(string fileName, ConfigDataType dataType) where T : class =>
        dataType == ConfigDataType.Json ? ConfigHelper.StringToConfig<T>(LoadConfigText(fileName), dataType) : null;

    public async Task<T?> LoadConfigDataAsync<T>(string fileName, ConfigDataType dataType) where T : class
    {
        if (dataType != ConfigDataType.Json) return null;
        var text = await LoadConfigTextAsync(fileName);
        return text is null ? null : await Utility.Json.ToObjectAsync<T>(text);
    }

    public bool WriteConfig<T>(string fileName, ConfigDataType dataType, T? config) where T : class =>
        ConfigHelper.ConfigToString(config, dataType) is { } text && _fileGroup.WriteFile(fileName, text);

    public async Task<bool> WriteConfigAsync<T>(string fileName, ConfigDataType dataType, T? config) where T : class
    {
        if (dataType != ConfigDataType.Json || config is null) return false;
        return await _fileGroup.WriteFileAsync(fileName, await Utility.Json.ToJsonAsync(config));
    }

    protected override async Task<bool> OnInit()
    {
        await base.OnInit();
        var location = CompositeLocation
            .Create<FileLocations.PersistentData, FileLocations.StreamingAssets, FileLocations.ResourceFolder>();
        _fileGroup = LocalFileManager.Instance.CreateFileGroup(
            FileGroupType.Directory, ConfigHelper.FileGroupPath, FileAccess.ReadWrite, location);
        return true;
    }
}
