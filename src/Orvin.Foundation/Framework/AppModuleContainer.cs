namespace Orvin.Framework;

/// <summary>Also takes components as modules; they become children of the context's object.</summary>
public class AppModuleContainer(AppContext appContext) : ModuleContainer
{
    static readonly Func<Component?> FindComponentTemplate = FindComponent<Component>;

    protected override IModule? CreateModuleInstance(Type moduleType)
    {
        if (!moduleType.IsSubclassOf(typeof(Component))) return base.CreateModuleInstance(moduleType);

        var find = FindComponentTemplate.Method.GetGenericMethodDefinition().MakeGenericMethod(moduleType).CreateDelegate<Func<Component?>>();
        var component = find().OrNull() ?? new SceneObject(moduleType.FullName!).Add(moduleType);
        var node = component.Node;
        if (node != appContext.Node && node.Parent != appContext.Node) node.SetParent(appContext.Node, keepWorld: false);
        return (IModule)component;
    }

    static Component? FindComponent<T>() where T : Component => SceneObject.First<T>();
}
