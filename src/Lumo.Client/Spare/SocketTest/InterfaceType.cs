namespace Lumo.LumoEditor;

/// <summary>What <see cref="SocketInterfaceTest.Execute"/> does.</summary>
public enum InterfaceType
{
    ClickAction,
    PayForAction,
    UpdateStateSyncAction = 3,
    InteractElement,
    PlayerMove,
    FaceCapture,
    UINotification,
    AddFriend,
    Position,
    CharacterConfig,
}
