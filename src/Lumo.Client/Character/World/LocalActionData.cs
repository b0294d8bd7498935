using Com.Orvin.Protobuf.World.Action;
using Lumo.AssetBundles;
using Lumo.Character;
using Lumo.Interaction;

namespace Lumo.App.Produce;

/// <summary>A motion that one or more players are about to play, or play.</summary>
public class LocalActionData
{
    /// <summary>An avatar may still play one when its action is over, so they stay until the world is left.</summary>
    static readonly HashSet<InteractionAssetData> Loaded = [];

    /// <summary>Its last status.</summary>
    public ActionStatusPushReq actionData;

    public InteractionAssetData? asset;

    /// <summary>The number of the push that told the last status; 0 when the whole world was told anew.</summary>
    public ulong ack;

    /// <summary>Those who take part and are on the map.</summary>
    public List<ulong> participationPlayers = [];

    Task<bool>? _download;

    public LocalActionData(ActionStatusPushReq push)
    {
        if (push.TeamId != 0)
            StatefulMultiManager.Instance.CreateWorldTeam(push.TeamId, (long)push.SenderId, push.ActionItem);
        UpdateData(push);
    }

    static LocalActionData() => Loop.OnReset(Loaded.Clear);

    public ActionTypeEnum Type => actionData.ActionItem?.ActionType ?? ActionTypeEnum.Single;

    public bool Plays => actionData.Status == ActionStatus.BeginPlay;

    /// <summary>Gives the motions back that were played in the world.</summary>
    public static void FreeMotions()
    {
        foreach (var motion in Loaded) AssetManager.Instance.DestroyInstance(motion);
        Loaded.Clear();
    }

    [System.Diagnostics.CodeAnalysis.MemberNotNull(nameof(actionData))]
    public void UpdateData(ActionStatusPushReq push)
    {
        actionData = push;
        if (Type == ActionTypeEnum.StatefulMulti && Plays)
            StatefulMultiManager.Instance.JoinWorldTeam(push.TeamId, (long)push.DestId);
    }

    public bool CheckAsset() => asset;

    /// <summary>Loads the motion. Callers at the same time share one load.</summary>
    public async Task<bool> UpdateAsset()
    {
        if (CheckAsset()) return true;
        var download = _download ??= Load();
        try
        {
            return await download;
        }
        finally
        {
            _download = null;
        }
    }

    async Task<bool> Load()
    {
        var name = actionData.ActionItem?.AmdList.FirstOrDefault()?.AssetName;
        var result = await AssetManager.Instance.LoadAssetAsync<InteractionAssetData>(name, AssetLoadMode.Silent);
        asset = result.asset;
        if (!asset)
        {
            DebugTool.Log(
                DebugTool.Format.warning, "LocalActionData.UpdateAsset", $" [{name}] Failed, code is {result.code}");
            return false;
        }

        // All actions share a motion, which is held once.
        if (!Loaded.Add(asset)) AssetManager.Instance.DestroyInstance(asset);
        return true;
    }
}
