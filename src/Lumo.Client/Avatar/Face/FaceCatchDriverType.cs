namespace Lumo.Character;

/// <summary>The kind of tracker that a player's face samples come from. The numbers travel between players.</summary>
public enum FaceCatchDriverType { DEFAULT = 0, CAMTRACK = 1, ARKIT = 2 }
