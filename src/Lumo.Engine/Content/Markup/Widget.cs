namespace Lumo.Engine;

/// <summary>An element that the engine knows.</summary>
/// <param name="Base">Classes that derive from it make this widget.</param>
/// <param name="Flat">A rectangle or a place in space; none: that depends on where it stands.</param>
internal sealed record Widget(string Name, Type? Base, bool? Flat, Action<ElementReader> Make)
{
    /// <summary>"Back" adds an image of its own below the widget.</summary>
    public bool Grounded { get; init; } = Flat != false;

    /// <summary>Runs when the children exist.</summary>
    public Action<ElementReader>? Finish { get; init; }
}
