namespace Lumo.App.CreatePanel;

/// <summary>A place to shoot at. Whoever made it is named once it stands.</summary>
public class BackGroundCell : CreateCommonSmallCell;
