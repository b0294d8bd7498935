using Lumo.Interaction;

namespace Lumo.World.Element;

/// <summary>A circle of people who talk among themselves. Its id goes with what is said here.</summary>
public class ChatElementComponent : SeatElementComponent<InteractionChatController>
{
    protected override string Notice => LumoNotification.CHATINFOCHANGE;
}
