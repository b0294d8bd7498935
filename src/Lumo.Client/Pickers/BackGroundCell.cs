namespace Lumo.App.CreatePanel;

/// <summary>A place to shoot at.</summary>
public class BackGroundCell : CreateCommonSmallCell;
