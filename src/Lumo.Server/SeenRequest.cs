namespace Lumo.Server;

/// <summary>A request as it arrived. <paramref name="Fields"/> are query and form together.</summary>
public sealed record SeenRequest(
    string Method, string Host, string Path, IReadOnlyDictionary<string, string> Fields,
    IReadOnlyDictionary<string, string> Headers);
