using Com.Orvin.Protobuf.World;

namespace Lumo.Interaction;

/// <summary>A machine that is used once. The client of its user then gives it back.</summary>
public class InteractionVendingController : InteractionObjectController
{
    /// <summary>The name of its icon.</summary>
    public string icon = "vending";

    protected override InteractiveObjectType Kind => InteractiveObjectType.vending;

    protected override string Icon => icon;

    public override string OnChangePlayerInfo() =>
        Locale.GetText(LocaleKey.InteractionVendingController_OnChangePlayerInfo);

    public override void AnimationPlayEndCallBack(InteractionPlayerController user)
    {
        // Who walks away has given it back by that.
        if (user.IsOwn && !user.Movement.IsControlling && interactiveExcuteType == InteractiveExcuteType.Enter)
            GiveBack(user).Forget();
    }

    async Task GiveBack(InteractionPlayerController user)
    {
        if (await RequestMsg(UserElementStatus.Release) && Alive) CancelInteraction(user, immediate: true);
    }
}
