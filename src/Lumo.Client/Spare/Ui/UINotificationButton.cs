namespace Lumo;

/// <summary>The banner of the reserved one-button kind. It adds nothing to the base and has no template.</summary>
public class UINotificationButton : UINotificationBase;
