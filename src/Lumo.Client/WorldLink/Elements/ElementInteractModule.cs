namespace Lumo.App;

/// <summary>Takes or frees a seat, a door or another element.</summary>
[RequireCommand(typeof(ElementInteractCommand))]
[RequireProxy(typeof(ElementInteractProxy))]
public class ElementInteractModule()
    : NetWorkModule(LumoNotification.SEND_ELEMENTINTERACT_REQUEST, LumoNotification.RECEIVE_ELEMENTINTERACT_RESPONSE);
