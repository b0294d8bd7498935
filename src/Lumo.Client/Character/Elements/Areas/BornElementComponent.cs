namespace Lumo.World.Element;

/// <summary>Where people begin.</summary>
public class BornElementComponent : MapElementComponent;
