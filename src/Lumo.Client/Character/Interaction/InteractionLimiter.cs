namespace Lumo.Interaction;

/// <summary>Avatars that things hold in a way which nothing else may disturb.</summary>
public class InteractionLimiter : Singleton<InteractionLimiter>
{
    readonly Dictionary<InteractiveObjectType, HashSet<InteractionPlayerController>> elementDic = [];

    public void Register(InteractiveObjectType type, InteractionPlayerController controller)
    {
        if (!elementDic.TryGetValue(type, out var held)) elementDic[type] = held = [];
        held.Add(controller);
    }

    /// <summary>Whether a thing of this kind holds the avatar.</summary>
    public bool Inspection(InteractiveObjectType type, InteractionPlayerController character) =>
        elementDic.TryGetValue(type, out var held) && held.Contains(character);

    /// <summary>False when nothing of this kind has ever held anybody.</summary>
    public bool Cancellation(InteractiveObjectType type, InteractionPlayerController character)
    {
        if (!elementDic.TryGetValue(type, out var held)) return false;
        held.Remove(character);
        return true;
    }
}
