/*
 * Follows a team from the invitation to the moment it is left, and checks how invitations that
 * come together are answered. The test player uses the real panels, while Noa acts directly on
 * Server.Backend, as only one client runs. What she does there has to reach the open panel by
 * itself, so the scripts wait for the result before an assert reads it. In the second test the
 * invitations go straight into InviteManager without a server call.
 */
using Lumo.App.Panel;
using Lumo.App.Team;
using Lumo.Server.People;

namespace Lumo.Client.Tests;

public class TeamTests : PeopleTest
{
    static TeamManager Team => TeamManager.Instance;

    /// <summary>A link leads there. Whoever says yes is shown at once, and is led from then on until they leave.</summary>
    [Fact]
    public void A_team_is_formed_followed_and_left()
    {
        // Noa must be a friend and online before the panel opens, as it is her row that the script
        // invites.
        Server.Backend.Db.Write(sql => Server.Backend.Friendships.Begin(sql, Noa, Me));
        Server.Backend.Presence[Noa] = Lumo.Server.People.OnlineStatus.Online;
        Open();
        LumoURI.OpenURL("kuvo://panel://TeamInvitePopupPanel");
        Play("wait TeamInviteCell\nwait 1\npicture team-alone\ntap TeamInviteCell/inviteButton\nwait TeamInviteCell/invitedButton");
        var places = SceneObject.First<TeamInvitePopupPanel>()!.teamatePrefabGroup.teamatePrefabs;
        // An invitation alone fills no place: until Noa answers, only the player's own is taken.
        Assert.Equal([true, false, false, false], places.Select(place => place.teamateExist.Active));

        var team = Server.Backend.Db.Read(sql => Teams.TeamOf(sql, Me));
        Server.Backend.Teams.Answer(Noa, team, accepts: true);
        Play("wait slot2/teamateExist\nwait gone TeamInviteCell/invitedButton\nwait 0.5\npicture team-of-two");
        Assert.Equal([true, false], places.Take(2).Select(place => place.teamLeaderFlag.Object.Active));
        // Starting to shoot must turn the player's mark to status 2 and stopping back to 1, with
        // the panel open all the time.
        foreach (var (shoots, shown) in new[] { (true, 2), (false, 1) })
        {
            Server.Backend.Presence.SetShooting(Me, shoots);
            Until(() => places[0].onlineStatus.Color == App.Team.Presence.StatusColor(shown));
        }

        Play("tap slot2/moreChooseButton\ntap PopupDialog2Buttons/button2\nwait gone slot2/teamateExist\nwait TeamInviteCell/inviteButton");
        Play("tap exitButton2\nwait gone TeamInvitePopupPanel");

        // This time Noa invites, so the player joins as a member and must not be able to start.
        Server.Backend.Teams.Invite(Noa, Me, null);
        Play("wait InviteDialog\nwait 0.5\npicture team-asked\ntap InviteDialog/button2\nwait gone InviteDialog");
        Until(() => Team is { CheckDisplayTeam: true, IsLeader: false });
        Panels.PushPanel(ScreenName.ProduceMainPanel);
        Play("tap singleProduceButton\nwait text \"Only the team leader can start\"");
        LumoURI.OpenURL("kuvo://panel://TeamInvitePopupPanel");
        Play("tap slot2/moreChooseButton\nwait 0.5\npicture team-leave\ntap PopupDialog2Buttons/button2\nwait gone slot2/teamateExist");
        Assert.False(Team.InTeam);
    }

    /// <summary>The newest one is asked first. Once one is accepted, nobody asks again.</summary>
    [Theory]
    [InlineData("button2", false)]
    [InlineData("button3", true)]
    public void Several_invitations_wait_for_one_answer(string answer, bool asksOn)
    {
        Open();
        Play("wait gone charLoadingIcon");
        // Index counts from 0, so Noa's team is 1 and Mika's is 2, and Mika's invitation is the
        // newer one.
        foreach (var (team, sender) in new[] { Noa, Mika }.Index())
            InviteManager.Instance.ReceiveInvite(new() { senderId = sender, teamId = team + 1, continuedTime = 60 });
        Play($"wait InviteDialog[2]\nwait 0.5\npicture team-invited\ntap InviteDialog[2]/{answer}\nwait 1");
        // One answer goes out in either case. After button2 accepts, the other dialog must be gone
        // too. After button3 refuses, it must still be there. The second of waiting gives the
        // dialogs time to settle.
        Until(() => Asked("/team/msg/result") == 1);
        Play("wait 1");
        Assert.Equal(asksOn, SceneObject.First<InviteDialog>() != null);
    }
}
