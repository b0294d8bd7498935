namespace Lumo;

/// <summary>Marks a detail page of a banner pager.</summary>
public class BaseDetails : Component;
