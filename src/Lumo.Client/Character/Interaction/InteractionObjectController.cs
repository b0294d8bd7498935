namespace Lumo.Interaction;

/// <summary>A thing that avatars use.</summary>
public class InteractionObjectController : InteractionBaseController;
