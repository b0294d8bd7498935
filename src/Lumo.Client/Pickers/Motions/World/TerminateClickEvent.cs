/*
 * Shows a button over a motion shared with another and ends that motion through the server. Init
 * sets the motion, the partner and whether the button shows. A click runs End, which other code
 * may also await, and the button fades out once the server has agreed.
 */
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.Character;

namespace Lumo.App.InteractPanel;

/// <summary>Ends a lasting motion of the own avatar with somebody else.</summary>
public class TerminateClickEvent : Component, IPointerClick
{
    const float MessageSeconds = 2;

    public float aniamtionSpeed = 0.3f;
    public UiGroup canvasGroup;

    ulong _id, _destId;

    static UIDialogManager Dialogs => UIDialogManager.Instance;

    public void Init(ulong id, ulong destID, bool state)
    {
        (_id, _destId) = (id, destID);
        SetActive(state);
    }

    public void SetActive(bool state)
    {
        // Input changes at once and not with the fade, so a button that is fading out takes no
        // more clicks.
        canvasGroup.Interactable = canvasGroup.BlocksPointers = state;
        // A fade still running would pull the alpha towards its own end value.
        Tween.KillAll(canvasGroup);
        canvasGroup.FadeTo(state ? 1 : 0, aniamtionSpeed);
    }

    public void OnPointerClick(PointerEvent e) => End().Forget();

    public async Task End()
    {
        // Without both a motion and a partner there is nothing to cancel, so no request is sent.
        if (_id == 0 || _destId == 0)
        {
            Dialogs.Toast(Locale.GetText(LocaleKey.TerminateClickEvent_OnTap_Toast), MessageSeconds);
            return;
        }

        StatefulMultiManager.Instance.CheckInTeam(DataManager.Instance.userInfo?.id ?? 0, out var team);
        var reply = await Dialogs.WhileLoading(
            LumoNetworkManager.Instance.ClickCancelAction(_id, _destId, team?.teamID ?? 0));
        // The code \"0\" means success; by then the component may have been destroyed.
        if (reply.code != "0") Dialogs.Toast(reply.error, MessageSeconds);
        else if (this) SetActive(false);
    }
}
