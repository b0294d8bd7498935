namespace Lumo.App.UI;

/// <summary>The end of a list.</summary>
public class NoMoreDataCell : ListCell;
