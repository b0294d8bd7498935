namespace Lumo.Testing;

/// <summary>The checkout that the running tests were built from.</summary>
public static class Repository
{
    public static string Root { get; } = Above(AppContext.BaseDirectory);

    static string Above(string folder) => File.Exists(Path.Combine(folder, "Lumo.slnx"))
        ? folder
        : Above(Path.GetDirectoryName(folder)
            ?? throw new DirectoryNotFoundException("The tests run outside of their checkout."));
}
