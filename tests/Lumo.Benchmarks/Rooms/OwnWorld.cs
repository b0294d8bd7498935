using System.Reflection;
using System.Runtime.Loader;

namespace Lumo.Benchmarks;

/// <summary>
/// Holds one more client in this process. All assemblies of the program are loaded once more, so that each client has a
/// state of its own.
/// </summary>
sealed class OwnWorld(string name) : AssemblyLoadContext(name)
{
    readonly AssemblyDependencyResolver _files = new(typeof(OwnWorld).Assembly.Location);

    /// <summary>This assembly's class, as it is in there.</summary>
    public Type Twin(Type type) => LoadFromAssemblyPath(type.Assembly.Location).GetType(type.FullName!)!;

    protected override Assembly? Load(AssemblyName assemblyName) =>
        _files.ResolveAssemblyToPath(assemblyName) is { } path ? LoadFromAssemblyPath(path) : null;

    protected override nint LoadUnmanagedDll(string unmanagedDllName) =>
        _files.ResolveUnmanagedDllToPath(unmanagedDllName) is { } path ? LoadUnmanagedDllFromPath(path) : 0;
}
