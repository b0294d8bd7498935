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

    LocationChangeData _lastData = Ended;
    Action<LocationChangeData>? _onOperateChange;

    public void RegisterChangeCall(Action<LocationChangeData> listener) => _onOperateChange = listener;

    /// <summary>The listener hears an end before it goes.</summary>
    public void RemoveChangeCall()
    {
        _onOperateChange?.Invoke(Ended);
        _onOperateChange = null;
    }

    protected override void OnFrame()
    {
        if (_onOperateChange == null) return;
        var move = new Vector3(Held(xPositiveBtn), Held(yPositiveBtn), Held(zPositiveBtn))
            - new Vector3(Held(xNegativeBtn), Held(yNegativeBtn), Held(zNegativeBtn));
        var turn = new Vector3(-Held(xRotate), Held(yRotate), Held(zRotate));
        var moves = move != Vector3.Zero || turn != Vector3.Zero;
        var moved = _lastData.status != MoveStatus.End;
        if (!moves && !moved) return;

        _lastData = moves ? new LocationChangeData(move, turn, moved ? MoveStatus.Moving : MoveStatus.Start) : Ended;
        _onOperateChange(_lastData);
    }

    static int Held(OperateBase? button) => button ? button.operating : 0;
}
