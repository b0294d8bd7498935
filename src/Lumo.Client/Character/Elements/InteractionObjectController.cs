namespace Lumo.Interaction;

/// <summary>A thing that avatars use.</summary>
public abstract class InteractionObjectController : InteractionBaseController;
