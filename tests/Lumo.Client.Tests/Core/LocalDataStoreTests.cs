using System.Security.Cryptography;
using System.Text;

namespace Lumo.Client.Tests;

public class LocalDataStoreTests()
    : EngineTest(options => options.Arguments = ["--legacy.key=phrase", "--legacy.salt=0123456789abcdef"])
{
    [Theory]
    [InlineData("""{"usertoken":"t","userid":"7"}""", true, "t", false)]
    [InlineData("""{"usertoken":"t","userid":"7"}""", false, "", false)]
    [InlineData("""{"usertoken":""", true, "", true)]
    public void The_file_of_earlier_versions_is_taken_over_once(string json, bool sameDevice, string token, bool stays)
    {
        AllowLogged("CryptographicException error: ");
        WriteEarlierFile(json, sameDevice);

        LocalDataStore.Instance.Init();
        Restart();

        Assert.Equal(token, LocalDataStore.Instance.GetString("usertoken"));
        Assert.Equal(stays, File.Exists(Folder["data/local.dat"]));
    }

    [Fact]
    public void The_file_of_earlier_versions_stays_while_its_entries_cannot_be_stored()
    {
        WriteEarlierFile("""{"usertoken":"t"}""", sameDevice: true);
        var inTheWay = BlockPreferences();
        LocalDataStore.Instance.Init();

        inTheWay.Delete();
        Restart();
        LocalDataStore.Instance.Init();
        Assert.Equal("t", LocalDataStore.Instance.GetString("usertoken"));
        Assert.False(File.Exists(Folder["data/local.dat"]));
    }

    [Fact]
    public void What_has_changed_since_the_file_of_earlier_versions_was_read_stays_so()
    {
        WriteEarlierFile("""{"usertoken":"t"}""", sameDevice: true);
        var inTheWay = BlockPreferences();
        LocalDataStore.Instance.Init();
        inTheWay.Delete();
        LocalDataStore.Instance.DeleteKey("usertoken");

        Restart();
        LocalDataStore.Instance.Init();
        Assert.False(LocalDataStore.Instance.HasKey("usertoken"));
        Assert.False(File.Exists(Folder["data/local.dat"]));
    }

    DirectoryInfo BlockPreferences()
    {
        AllowLogged("The preferences cannot be saved");
        return Directory.CreateDirectory(
            Folder[$"data/preferences.json.{Environment.CurrentManagedThreadId}{SafeFile.Unfinished}"]);
    }

    void WriteEarlierFile(string json, bool sameDevice)
    {
        Options.Device = new DeviceFacts { Id = "here" };
        var password = Encoding.UTF32.GetBytes(sameDevice ? "phrasehere" : "phraseelsewhere");
        var secret = Rfc2898DeriveBytes.Pbkdf2(password, "0123456789abcdef"u8, 8, HashAlgorithmName.SHA1, 32);
        using var aes = Aes.Create();
        aes.Key = secret[..16];
        var enciphered = aes.EncryptCfb(Encoding.UTF32.GetBytes(json), secret[16..], PaddingMode.PKCS7, 128);
        File.WriteAllBytes(Folder["data/local.dat"], enciphered);
    }
}
