using System.Security.Cryptography;
using System.Text;

namespace Lumo.Server.People;

/// <summary>Tokens, codes and keys are handed out once; only their hashes are kept.</summary>
internal static class Secret
{
    public static string New(int bytes = 32) => RandomNumberGenerator.GetHexString(2 * bytes, lowercase: true);

    public static byte[] Hash(string secret) => SHA256.HashData(Encoding.UTF8.GetBytes(secret));

    public static bool Matches(string secret, byte[] hash) =>
        CryptographicOperations.FixedTimeEquals(Hash(secret), hash);
}
