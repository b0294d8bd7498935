namespace Lumo;

/// <summary>The smallest component that a scene can name.</summary>
public class NewBehaviourScript : Component;
