using System.Text.Json;
using Orvin.Framework.LocalFile;

namespace Orvin.Framework.Config;

/// <summary>
/// Reads configuration files from the user's data folder, the packaged files (asynchronously only) or the resources, in
/// this order, and writes them to the first. Malformed JSON is the caller's exception, except in the user's folder:
/// there the file is set aside, and the next place serves.
/// </summary>
[RequireModule(typeof(LocalFileManager))]
public class ConfigManager : AppModuleSingleton<ConfigManager>
{
    ILocalFileGroup _fileGroup;

    public string? LoadConfigText(string fileName) => _fileGroup.ReadFile<string>(fileName);

    public Task<string?> LoadConfigTextAsync(string fileName) => _fileGroup.ReadFileAsync<string>(fileName);

    public T? LoadConfigData<T>(string fileName, ConfigDataType dataType) where T : class
    {
        if (dataType != ConfigDataType.Json) return null;
        try
        {
            return ConfigHelper.StringToConfig<T>(LoadConfigText(fileName), dataType);
        }
        catch (JsonException)
        {
            if (!SetAside(fileName)) throw;
            return LoadConfigData<T>(fileName, dataType);
        }
    }

    public async Task<T?> LoadConfigDataAsync<T>(string fileName, ConfigDataType dataType) where T : class
    {
        if (dataType != ConfigDataType.Json || await LoadConfigTextAsync(fileName) is not { } text) return null;
        try
        {
            return await Utility.Json.ToObjectAsync<T>(text);
        }
        catch (JsonException)
        {
            if (!SetAside(fileName)) throw;
            return await LoadConfigDataAsync<T>(fileName, dataType);
        }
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

    /// <returns>False when the user's folder has no such file.</returns>
    bool SetAside(string fileName)
    {
        if (!_fileGroup.MoveFile(fileName, fileName + ".damaged", replaceOrigin: true)) return false;
        Logger.LogWarning("Unreadable and set aside:{0}", fileName);
        return true;
    }
}
