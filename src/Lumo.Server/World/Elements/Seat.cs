namespace Lumo.Server.World.Elements;

/// <summary>Somebody's place at something.</summary>
/// <param name="Place">Told apart inside a cabin, from 1.</param>
internal sealed record Seat(Element Element, uint Number, uint Place = 0);
