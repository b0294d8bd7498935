using System.Security.Cryptography;
using System.Text;

namespace Lumo;

/// <summary>Digests as 32 lower-case digits, to notice damage; they do not protect against forgery.</summary>
public static class MD5Checker
{
    public static string ToHex(byte[] bytes, bool upperCase) =>
        upperCase ? Convert.ToHexString(bytes) : Convert.ToHexStringLower(bytes);

    public static string CalcMD5(byte[] bytes) => ToHex(MD5.HashData(bytes), upperCase: false);

    /// <summary>Of the whole stream, wherever it stands.</summary>
    public static string CalcMD5(Stream stream)
    {
        stream.Position = 0;
        return ToHex(MD5.HashData(stream), upperCase: false);
    }

    public static string CalcMD5(string text) => CalcMD5(Encoding.UTF8.GetBytes(text));

    public static bool Check(byte[] bytes, string md5) => CalcMD5(bytes) == md5;

    public static bool Check(Stream stream, string md5) => CalcMD5(stream) == md5;
}
