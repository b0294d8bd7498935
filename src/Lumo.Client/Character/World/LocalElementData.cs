using Com.Orvin.Protobuf.World;

namespace Lumo.App.Produce;

/// <summary>A thing on the map that people can use.</summary>
public class LocalElementData(RoomElementInfo info)
{
    double _told = Clock.Real;

    /// <summary>Its last state; replaced whole.</summary>
    public RoomElementInfo elementInfo
    {
        get;
        set => (field, _told) = (value, Clock.Real);
    } = info;

    /// <summary>The state for who takes it up only now: a car that runs has gone on meanwhile.</summary>
    public RoomElementInfo Now()
    {
        if (elementInfo.RoomCableInfo is not { ElapsedDuration: > 0 }) return elementInfo;
        var now = elementInfo.Clone();
        now.RoomCableInfo.ElapsedDuration += (ulong)((Clock.Real - _told) * 1000);
        return now;
    }
}
