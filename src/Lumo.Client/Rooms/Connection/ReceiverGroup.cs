namespace Lumo;

/// <summary>Who in a room gets an event.</summary>
public enum ReceiverGroup { Others, All, MasterClient }
