namespace Lumo.Engine;

/// <summary>
/// The classes that content files may name: components and data assets of the engine and of the application.
/// </summary>
internal static class ClassNames
{
    static Task<Dictionary<string, Type[]>>? _byName;

    static ClassNames() => Loop.OnReset(() => _byName = null);

    static Dictionary<string, Type[]> ByName => (_byName ??= Collect()).GetAwaiter().GetResult();

    /// <summary>Looks through the assemblies, which takes long, beside whatever the caller does next.</summary>
    public static void Prepare() => _byName ??= Collect();

    public static bool Exists(string shortName) => ByName.ContainsKey(shortName);

    /// <summary>By its short name while that is unique, else by its full name. None for an unknown one.</summary>
    public static Type? Find(string name)
    {
        var types = ByName.GetValueOrDefault(name[(name.LastIndexOf('.') + 1)..], []);
        if (name.Contains('.')) return Array.Find(types, type => type.FullName!.Replace('+', '.') == name);
        if (types.Length <= 1) return types.FirstOrDefault();
        var candidates = string.Join(" or ", types.Select(type => type.FullName));
        throw new MarkupException($"\"{name}\" may be {candidates}: write the full name.");
    }

    static Task<Dictionary<string, Type[]>> Collect() => Task.Run(() =>
        Loop.Options.Types.Append(typeof(Component).Assembly).Distinct()
            .SelectMany(assembly => assembly.GetTypes())
            .Where(type => type is { IsAbstract: false, ContainsGenericParameters: false })
            .Where(type => type.IsSubclassOf(typeof(Component)) || type.IsSubclassOf(typeof(DataAsset)))
            .GroupBy(type => type.Name)
            .ToDictionary(group => group.Key, group => group.ToArray()));
}
