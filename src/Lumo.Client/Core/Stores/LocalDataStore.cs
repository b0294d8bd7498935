using System.Security.Cryptography;
using System.Text;
using System.Text.Json;

namespace Lumo;

/// <summary>
/// The application's front to the preferences. At start-up it takes over the enciphered file of earlier versions.
/// </summary>
public class LocalDataStore : MonoSingleton<LocalDataStore>
{
    public const string UserTokenKey = "usertoken", UserIdKey = "userid";

    const string localStoreFileName = "local.dat";

    /// <summary>
    /// Stored with the entries of that file until it is deleted: they may have changed since, and must not come back.
    /// </summary>
    const string TakenOverKey = "local.dat taken over";

    const int KeyRounds = 8, KeySize = 16, VectorSize = 16;

    static string localStoreKey => Settings.Get("legacy.key", "Lumo-local-store-v1本地");

    static byte[] fixedSalt => Encoding.ASCII.GetBytes(Settings.Get("legacy.salt", "b7Qe2LmX9vRc4TzK6wNa1YsH8gPd3JfU"));

    /// <summary>
    /// Never fails: a file that cannot be taken over now stays for the next start, unless it can never be deciphered.
    /// </summary>
    public void Init()
    {
        var file = Path.Combine(Folders.Data, localStoreFileName);
        if (!File.Exists(file)) return;
        try
        {
            if (!HasKey(TakenOverKey)
                && Decipher(File.ReadAllBytes(file)) is { Length: > 0 } plain && !TakeOver(plain)) return;
            File.Delete(file);
            DeleteKey(TakenOverKey);
        }
        catch (Exception e) when (e is JsonException || SafeFile.IsFileError(e))
        {
            EngineLog.Warn(e.Message);
            EngineLog.Warn(e.StackTrace ?? "");
        }
    }

    public bool HasKey(string key) => Prefs.Has(key);

    public string GetString(string key, string defaultValue = "") => Prefs.Text(key, defaultValue);

    public void SetString(string key, string value) => Prefs.Set(key, value);

    public int GetInt(string key, int defaultValue = 0) => Prefs.Int(key, defaultValue);

    public void SetInt(string key, int value) => Prefs.Set(key, value);

    public float GetFloat(string key, float defaultValue = 0) => Prefs.Float(key, defaultValue);

    public void SetFloat(string key, float value) => Prefs.Set(key, value);

    public void DeleteKey(string key) => Prefs.Delete(key);

    public void Save() => Prefs.Save();

    protected override void OnPaused(bool paused)
    {
        if (paused) Save();
    }

    /// <returns>Whether its entries are on the disk.</returns>
    bool TakeOver(byte[] plain)
    {
        var entries = JsonText.Read<Dictionary<string, string>>(Encoding.UTF32.GetString(plain));
        foreach (var (key, value) in entries ?? []) SetString(key, value);
        SetInt(TakenOverKey, 1);
        return Prefs.Save();
    }

    static byte[]? Decipher(byte[] enciphered)
    {
        var phrase = Encoding.UTF32.GetBytes(localStoreKey + Device.Facts.Id);
        var secret =
            Rfc2898DeriveBytes.Pbkdf2(phrase, fixedSalt, KeyRounds, HashAlgorithmName.SHA1, KeySize + VectorSize);
        using var aes = Aes.Create();
        aes.Key = secret[..KeySize];
        try
        {
            return aes.DecryptCfb(enciphered, secret[KeySize..], PaddingMode.PKCS7, feedbackSizeInBits: 128);
        }
        catch (CryptographicException e)
        {
            EngineLog.Error($"CryptographicException error: {e.Message}");
            return null;
        }
    }
}
