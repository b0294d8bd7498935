namespace Lumo.Server.Creation;

/// <summary>The pickers, by the codes with which they name themselves in every language.</summary>
internal enum Category { Backgrounds = 101, Motions, Shots, Effects, Music, Interactions }
