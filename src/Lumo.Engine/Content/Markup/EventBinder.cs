/*
 * Connects an event attribute of an element to the objects and methods that its text names. Bind
 * finds the event among the owners and splits the text into verbs; "show" and "hide" switch
 * objects, and anything else goes to BindCall, which searches components for a fitting public
 * method. Names are resolved while binding, so a wrong one throws a MarkupException then and not
 * when the event fires.
 */
using System.Reflection;

namespace Lumo.Engine;

/// <summary>
/// Stores <c>On.Clicked="Method; object.Method argument; show name; hide name"</c> in the event of that name.
/// </summary>
internal sealed class EventBinder(StyleSheet style, ObjectNames names)
{
    const string Prefix = "On.";

    public static bool IsEvent(string attribute) => attribute.StartsWith(Prefix, StringComparison.Ordinal);

    /// <param name="owners">The first of them that has the event is taken.</param>
    public void Bind(SceneObject o, IEnumerable<Component> owners, TemplateAttribute attribute)
    {
        var name = attribute.Name[Prefix.Length..];
        // Owners without a member of that name give null, and OfType drops those along with
        // members that are no events.
        var target = owners.Select(owner => StoredMember.Of(owner.GetType()).GetValueOrDefault(name)?.Get(owner))
            .OfType<UiEventBase>().FirstOrDefault();
        if (target == null) throw new MarkupException($"Nothing on this object has the event \"{name}\".");

        var verbs = attribute.Value.Split(';', StringSplitOptions.RemoveEmptyEntries | StringSplitOptions.TrimEntries);
        foreach (var verb in verbs)
        {
            // Splits at the first space only, so an argument may itself contain spaces.
            var words = verb.Split(' ', 2, StringSplitOptions.TrimEntries);
            if (words is ["show" or "hide", var switched])
            {
                var active = words[0] == "show";
                foreach (var found in Objects(switched, o))
                {
                    // The handler switches the object it is handed, not the captured "found", so
                    // it does not depend on that one instance.
                    target.Bind(found, (counterpart, _) =>
                    {
                        ((SceneObject)counterpart).Active = active;
                        return null;
                    });
                }
            }
            else BindCall(target, o, words[0], words.ElementAtOrDefault(1));
        }
    }

    void BindCall(UiEventBase target, SceneObject from, string call, string? argument)
    {
        var dot = call.LastIndexOf('.');
        var methodName = call[(dot + 1)..];
        // "Panel.Open" looks for Open on the objects named "Panel", ".Open" on those found for
        // ".", and plain "Open" on this object and then its ancestors, nearest first.
        var receivers = dot < 0 ? Upwards(from).ToList() : Objects(dot == 0 ? "." : call[..dot], from);
        // Null for an event type without a type argument; then only a method without parameters
        // fits a call without an argument.
        var valueType = target.GetType().GenericTypeArguments.FirstOrDefault();
        foreach (var component in receivers.SelectMany(receiver => receiver.Components))
        {
            if (Method(component.GetType(), methodName, argument, valueType) is not { } method) continue;
            var parameter = method.GetParameters().FirstOrDefault();
            var given = argument == null ? null : ValueText.Read(parameter!.ParameterType, argument, style);
            target.Bind(component, (receiver, value) =>
            {
                // A written argument goes before the value that the event carries.
                object?[] arguments = parameter == null ? [] : [given ?? value];
                // Without this flag an exception of the method would arrive wrapped in a
                // TargetInvocationException. A result that is no Task becomes null.
                return method.Invoke(receiver, BindingFlags.DoNotWrapExceptions, null, arguments, null) as Task;
            });
            return;
        }

        throw new MarkupException($"There is no public method \"{call}\" that takes this.");
    }

    List<SceneObject> Objects(string name, SceneObject from) => names.Find(name, from, _ => true) is [_, ..] found
        ? found
        : throw new MarkupException($"There is no object \"{name}\".");

    /// <summary>
    /// With an argument, takes the first overload whose single parameter is a primitive, an enum or
    /// a string. Without one, a method that accepts the event's value is preferred to one without
    /// parameters.
    /// </summary>
    static MethodInfo? Method(Type owner, string name, string? argument, Type? valueType)
    {
        var methods = owner.GetMember(name, MemberTypes.Method, BindingFlags.Public | BindingFlags.Instance)
            .Cast<MethodInfo>().ToList();
        if (argument != null) return Taking(type => type.IsPrimitive || type.IsEnum || type == typeof(string));
        return Taking(type => type.IsAssignableFrom(valueType))
            ?? methods.Find(method => method.GetParameters().Length == 0);

        MethodInfo? Taking(Func<Type, bool> fits) =>
            methods.Find(method => method.GetParameters() is [var only] && fits(only.ParameterType));
    }

    static IEnumerable<SceneObject> Upwards(SceneObject from)
    {
        for (var node = from.Node; node != null; node = node.Parent) yield return node.Object;
    }
}
