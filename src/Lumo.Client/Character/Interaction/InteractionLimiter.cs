namespace Lumo.Interaction;

/// <summary>Avatars that things hold in a way which nothing else may disturb.</summary>
public class InteractionLimiter : Singleton<InteractionLimiter>
{
    readonly Dictionary<InteractiveObjectType, HashSet<InteractionPlayerController>> _elementDic = [];

    public void Register(InteractiveObjectType type, InteractionPlayerController controller)
    {
        if (!_elementDic.TryGetValue(type, out var held)) _elementDic[type] = held = [];
        held.Add(controller);
    }

    /// <summary>Whether a thing of this kind holds the avatar.</summary>
    public bool Inspection(InteractiveObjectType type, InteractionPlayerController character) =>
        _elementDic.TryGetValue(type, out var held) && held.Contains(character);

    /// <summary>False when nothing of this kind has ever held anybody.</summary>
    public bool Cancellation(InteractiveObjectType type, InteractionPlayerController character)
    {
        if (!_elementDic.TryGetValue(type, out var held)) return false;
        held.Remove(character);
        return true;
    }
}
