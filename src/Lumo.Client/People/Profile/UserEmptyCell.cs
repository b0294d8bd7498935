namespace Lumo.App;

/// <summary>Says why a profile shows no posts.</summary>
public class UserEmptyCell : ListCell;
