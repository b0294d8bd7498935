namespace Lumo.Character;

/// <summary>Says that somebody in a room is ready. It hangs on the name.</summary>
public class CharacterReadySticker : Component;
