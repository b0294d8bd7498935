using System.Reflection;

namespace Lumo.AssetBundles;

/// <summary>
/// The three build settings of the bundle cipher, see BundleKeys.props. A bundle reads only with those it was written
/// with.
/// </summary>
static class BundleKeys
{
    public static readonly string PassPhrase = Setting("BundlePassPhrase");
    public static readonly string SaltMask = Setting("BundleSaltMask");
    public static readonly string KeystreamText = Setting("BundleKeystreamText");

    static string Setting(string name) =>
        typeof(BundleKeys).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>().Single(a => a.Key == name).Value!;
}
