namespace Lumo;

/// <summary>A grey gap between the groups of a list.</summary>
public class GrayBoxCell : ListCell;
