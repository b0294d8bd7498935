using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo.App.Produce;

/// <summary>Shooting alone: a photo is published at once, a film is recorded and watched first. Then it begins anew.</summary>
public class LumoRoomLocal : LumoRoom
{
    const string Shoot = ScreenName.ProduceSinglePanel, Record = ScreenName.ProducingPanel,
        Watch = ScreenName.ProducePreviewPanel,
        Publish = ScreenName.ProducePublishPanel;

    public override RoomMode Mode => RoomMode.local;

    static ProduceMode ProduceMode => ProduceStatusController.Instance.M_ProduceType.produceMode;

    public override async Task<bool> PrepareRoom(object? prepareData)
    {
        var players = RoomManager.Instance.RoomPlayerLoader;
        await players.Clear();
        if (DataManager.Instance.userInfo is { } user) players.RegisterPlayer(new(user));
        return true;
    }

    public override Task<bool> ReleaseRoomToEntrance() => ResetAllAssets();

    public override Task<bool> ReleaseRoomToExit() => ResetAllAssets();

    public override async Task<bool> LeaveForAnotherRoom()
    {
        await StageTidying.Tidy(StageParts.All);
        return true;
    }

    /// <summary>The others come to the background and to the music that were chosen here.</summary>
    public override async Task<bool> MasterLeaveForAnotherRoom()
    {
        await StageTidying.Tidy(StageParts.Own);
        return true;
    }

    public async Task<bool> ResetAllAssets()
    {
        await UIDialogManager.Instance.WhileLoading(StageTidying.Tidy(StageParts.All));
        return true;
    }

    public override string ToString() => "单人房间";

    protected override void InitStep(bool backToThis, bool exitToThis)
    {
        (maxPlayerLimit, isLoopRoom) = (RoomManager.LOCAL_UPPER_LIMIT, true);
        var steps = RoomStepMachine = new(new(backToThis, exitToThis), this);
        steps.RegisterState(new(Shoot), new ProduceStage());
        steps.RegisterState(new(Record), new ProduceStage());
        steps.RegisterState(new(Watch), new FinishStage());
        steps.RegisterState(new(Publish), new FinishStage());
        steps.BindStates(Shoot, Publish, Shoot, static () => ProduceMode == ProduceMode.photo);
        steps.BindStates(Shoot, Record, Shoot, static () => ProduceMode is ProduceMode.shortvideo or ProduceMode.advance);
        steps.BindStates(Record, Watch, Shoot);
        steps.BindStates(Watch, Publish, Watch);
    }
}
