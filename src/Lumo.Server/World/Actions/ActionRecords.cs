using Com.Orvin.Protobuf.Item;
using Com.Orvin.Protobuf.User;
using Com.Orvin.Protobuf.World.Action;
using Lumo.Server.Catalogue;
using Lumo.Server.Money;

namespace Lumo.Server.World.Actions;

/// <summary>Writes actions as clients read them, in their language.</summary>
internal sealed class ActionRecords(Backend backend)
{
    const int MotionAsset = 1;

    public ActionStatusPushReq Describe(
        ActionEvent action, ActionStatus status, Language language, string? toast = null) => new()
        {
            EventId = action.Id,
            Status = status,
            SenderId = (ulong)action.Sender.Id,
            DestId = (ulong)(action.Target?.Id ?? 0),
            ActionItem = Describe(action.Motion, language),
            TeamId = action.Team?.Id ?? 0,
            IsRepeated = action.IsRepeated,
            Toast = toast == null ? "" : backend.Messages.Text(toast, language),
        };

    public ActionItemSimplePb Describe(Motion motion, Language language)
    {
        var picture = backend.Picture(motion.Asset + "_thumbnail.png");
        return new()
        {
            Id = (ulong)motion.Id,
            DisplayName = motion.Name[language],
            Rarity = 1,
            Thumbnail = picture,
            AmdList =
            {
                new AssetMetaDataPb
                {
                    Id = (ulong)motion.Id,
                    DisplayName = motion.Name[language],
                    AssetName = motion.Asset,
                    BodyType = Wearable.BothBodies,
                    Thumbnail = picture,
                    Rarity = 1,
                    LoadingType = MotionAsset,
                },
            },
            ActionType = (ActionTypeEnum)motion.ActionType,
            CurrencyType = CurrencyOf(motion),
            Price = (uint)motion.Price,
        };
    }

    public static UserPropertyTypePb CurrencyOf(Motion motion) => motion.Price == 0
        ? UserPropertyTypePb.Unknown
        : motion.Currency switch
        {
            Currency.Coin => UserPropertyTypePb.Coin,
            Currency.Diamond => UserPropertyTypePb.Diamond,
            _ => UserPropertyTypePb.Sparkle,
        };
}
