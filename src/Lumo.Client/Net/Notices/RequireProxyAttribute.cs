namespace Lumo.App;

/// <summary>A proxy that exists once the module is loaded. Modules share proxies, so by default it stays.</summary>
[AttributeUsage(AttributeTargets.Class, AllowMultiple = true)]
public sealed class RequireProxyAttribute(Type proxyType, bool keepAlive = true) : RequirementAttribute
{
    public Type ProxyType { get; } = Checked<BaseProxy>(proxyType);

    public bool KeepAliveWhileModuleUnloaded => keepAlive;
}
