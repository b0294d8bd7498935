namespace Lumo.App.CreatePanel;

/// <summary>A row of motions in a world.</summary>
public class ActionWorldBigCell : CreateCommonBigCell;
