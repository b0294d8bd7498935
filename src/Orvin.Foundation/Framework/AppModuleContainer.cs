/*
 * Creates module instances: plain types go to the base class, while Component types are looked up
 * among active scene objects and built only when absent.
 */
namespace Orvin.Framework;

/// <summary>Also takes components as modules; they become children of the context's object.</summary>
public class AppModuleContainer(AppContext appContext) : ModuleContainer
{
    protected override IModule? CreateModuleInstance(Type moduleType)
    {
        if (!moduleType.IsSubclassOf(typeof(Component))) return base.CreateModuleInstance(moduleType);

        var existing = SceneObject.AllActive().Select(obj => obj.Get(moduleType)).FirstOrDefault(one => one != null);
        var component = existing.OrNull() ?? new SceneObject(moduleType.FullName!).Add(moduleType);
        var node = component.Node;
        // The context's own object cannot become its own child, and an existing child needs no
        // move.
        if (node != appContext.Node && node.Parent != appContext.Node)
        {
            node.SetParent(appContext.Node, keepWorld: false);
        }
        return (IModule)component;
    }
}
