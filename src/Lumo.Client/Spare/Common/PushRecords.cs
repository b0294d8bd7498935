namespace Lumo.App.Data;

// Reserved shapes of push messages and payload lists: no operation fills or reads them.

public enum PushDataType { IM_INVITE_PUSH = 1 }

public class LumoWebSocketReceiveData
{
    public string? id;
    public long targetUser, expire;
    public PushDataType dataType;
    public string? data;
}

public class MsgAckParam
{
    public string? id;
    public int dataType;
}

public class PayloadListDataV0;

public class PayloadListDataV1;
