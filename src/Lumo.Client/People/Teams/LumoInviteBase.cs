using Lumo.App.Panel;
using Lumo.Character;

namespace Lumo.App.Team;

/// <summary>One invitation into a team, and the question that it asks.</summary>
public class LumoInviteBase(InvitePushData inviteData, Action<LumoInviteBase, InviteResult> finishCallback)
{
    const int Ignored = 0, Accepted = 1, Refused = 2;

    float _remainTime = inviteData.continuedTime;
    bool _over;
    BaseDialog? _question;

    /// <summary>
    /// Not before there is an avatar, with which the user could shoot. Who was called elsewhere with the question open is
    /// asked again there.
    /// </summary>
    public void ActiveInvite()
    {
        if (_over || _question || Departure.IsUnderWay) return;
        if (CharacterManager.Instance.GetController().OrNull() is not { IsLoading: false }) return;
        if (!UIDialogManager.Instance.ShowInviteDialog(inviteData, answer => Answer(answer).Forget())) return;
        _question = UIDialogManager.Instance.curDialog;
        if (_question is InviteDialog dialog && inviteData.senderName != "")
            dialog.contentText.Text = Locale.GetText("InviteDialog/Template/asks", inviteData.senderName);
    }

    /// <summary>Nobody asks any more.</summary>
    internal void Drop()
    {
        _over = true;
        if (_question) UIDialogManager.Instance.DialogResult(_question, -1);
    }

    /// <summary>It runs out, shown or not.</summary>
    internal void Pass(float seconds)
    {
        _remainTime -= seconds;
        if (_over || _remainTime > 0) return;
        Drop();
        finishCallback(this, InviteResult.pass);
    }

    async Task Answer(int answer)
    {
        var (result, code) = answer switch
        {
            Accepted => (InviteResult.accept, 1),
            Refused => (InviteResult.refused, 2),
            Ignored => (InviteResult.ignore, 3),
            _ => (InviteResult.pass, 0)
        };
        if (_over || result == InviteResult.pass) return;
        _over = true;
        var done = await HttpManager.Instance.ChooseInviteResult(code, inviteData.teamId);
        if (result == InviteResult.accept && !done.Ok) TeamManager.Instance.OnJoinTeamFailed();
        finishCallback(this, result);
    }
}
