using Com.Orvin.Protobuf.Common;

namespace Lumo.App.Tool;

/// <summary>Which way to move and to turn, -1, 0 or 1 for each axis.</summary>
public readonly record struct LocationChangeData(Vector3 positionOff, Vector3 angleOff, MoveStatus status)
{
    public override string ToString() => $"positionOff: {positionOff}; angleOff: {angleOff}; status: {status}";
}

/// <summary>
/// A pad of hold buttons that reports once a frame while any is held, and once more when the last is let go.
/// </summary>
public class LocationOperateGroup : Component
{
    static readonly LocationChangeData Ended = new(default, default, MoveStatus.End);

    public OperateBase? xPositiveBtn, xNegativeBtn, yPositiveBtn, yNegativeBtn, zPositiveBtn, zNegativeBtn;
    public OperateBase? xRotate, yRotate, zRotate;

    LocationChangeData lastData = Ended;
    Action<LocationChangeData>? onOperateChange;

    public void RegisterChangeCall(Action<LocationChangeData> listener) => onOperateChange = listener;

    /// <summary>The listener hears an end before it goes.</summary>
    public void RemoveChangeCall()
    {
        onOperateChange?.Invoke(Ended);
        onOperateChange = null;
    }

    protected override void OnFrame()
    {
        if (onOperateChange == null) return;
        var move = new Vector3(Held(xPositiveBtn), Held(yPositiveBtn), Held(zPositiveBtn))
            - new Vector3(Held(xNegativeBtn), Held(yNegativeBtn), Held(zNegativeBtn));
        var turn = new Vector3(-Held(xRotate), Held(yRotate), Held(zRotate));
        var moves = move != Vector3.Zero || turn != Vector3.Zero;
        var moved = lastData.status != MoveStatus.End;
        if (!moves && !moved) return;

        lastData = moves ? new LocationChangeData(move, turn, moved ? MoveStatus.Moving : MoveStatus.Start) : Ended;
        onOperateChange(lastData);
    }

    static int Held(OperateBase? button) => button ? button.operating : 0;
}
