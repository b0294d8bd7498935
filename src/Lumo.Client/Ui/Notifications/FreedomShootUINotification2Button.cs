namespace Lumo;

/// <summary>An invitation to a shoot.</summary>
public class FreedomShootUINotification2Button : UINotification2Button;
