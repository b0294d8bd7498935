namespace Lumo.Engine;

/// <summary>Finds the running handlers of an event and calls them, each one guarded.</summary>
static class Handlers
{
    public static T? First<T>(SceneObject o) where T : class
    {
        foreach (var component in o.Components)
        {
            if (component is T handler && component.Running) return handler;
        }

        return null;
    }

    public static bool Has<T>(SceneObject o) where T : class => First<T>(o) != null;

    /// <summary>The object itself or the nearest one above it with such a handler.</summary>
    public static SceneObject? Nearest<T>(SceneObject? from) where T : class
    {
        while (from != null && !Has<T>(from)) from = Above(from);
        return from.OrNull();
    }

    public static SceneObject? Above(SceneObject o) => o.Node.Parent.OrNull()?.Object;

    public static void Send<T>(SceneObject? to, PointerEvent e, Action<T, PointerEvent> call) where T : class =>
        Send<T, PointerEvent>(to, e, call);

    public static void Send<T, TValue>(SceneObject? to, TValue value, Action<T, TValue> call) where T : class
    {
        for (var i = 0; to != null && i < to.Components.Count; i++)
        {
            var component = to.Components[i];
            if (component is not T handler || !component.Running) continue;
            try
            {
                call(handler, value);
            }
            catch (Exception e)
            {
                EngineLog.Exception(e, component);
            }

            // A handler that destroyed itself has let the next one move up.
            if (component == null) i--;
        }
    }

    public static void AskForMenu(SceneObject? from, Vector2 at) =>
        Send<IMenuOwner, Vector2>(Nearest<IMenuOwner>(from), at, static (owner, place) => owner.OnMenuAsked(place));

    /// <summary>Offers a turn of the wheel upwards until a handler takes it.</summary>
    public static bool Wheel(SceneObject? from, Vector2 notches)
    {
        var taken = false;
        for (var o = Nearest<IWheel>(from); o != null && !taken; o = Nearest<IWheel>(Above(o)))
        {
            Send<IWheel, Vector2>(o, notches, (handler, turn) => taken |= handler.OnWheel(turn));
        }

        return taken;
    }
}
