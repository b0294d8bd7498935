using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.Team;

namespace Lumo.Client.Tests;

public class TeamTests : PeopleTest
{
    static TeamManager Team => TeamManager.Instance;

    static UserInformation Person(long id, string name) => new() { id = id, name = name, avatar = "" };

    [Fact]
    public void A_team_is_shown_with_the_friends_who_could_join()
    {
        Server.Backend.Db.Write(sql => Server.Backend.Friendships.Begin(sql, Noa, Me));
        Server.Backend.Presence[Noa] = Lumo.Server.People.OnlineStatus.Online;
        Open();
        UIPopupPanelManager.Instance.PushPanel("TeamInvitePopupPanel");
        Play("wait TeamInviteCell\nwait 1\npicture team-alone\ntap TeamInviteCell/inviteButton\nwait TeamInviteCell/invitedButton");
        var places = SceneObject.First<TeamInvitePopupPanel>()!.teamatePrefabGroup.teamatePrefabs;
        Assert.Equal([true, false, false, false], places.Select(place => place.teamateExist.Active));

        (Team.teamId, Team.teamLeader) = (7, Mika);
        Team.teamates = [new() { user = Person(Mika, "Mika"), isLeader = true }, new() { user = DataManager.Instance.userInfo! }];
        Team.OnPlayerJoinTeam(Person(Mika, "Mika"));
        Play("wait 0.5\npicture team-of-two");
        Assert.Equal([true, true, false, false], places.Select(place => place.teamateExist.Active));
        Assert.Equal([true, false], places.Take(2).Select(place => place.teamLeaderFlag.Object.Active));
        Play("tap exitButton2\nwait gone TeamInvitePopupPanel");

        Panels.PushPanel("ProduceMainPanel");
        Play("tap singleProduceButton\nwait text \"Only the team leader can start\"");
    }

    /// <summary>The newest one is asked first. Once one is accepted, nobody asks again.</summary>
    [Theory]
    [InlineData("button2", false)]
    [InlineData("button3", true)]
    public void Several_invitations_wait_for_one_answer(string answer, bool asksOn)
    {
        Open();
        foreach (var (team, sender) in new[] { Noa, Mika }.Index())
            InviteManager.Instance.ReceiveInvite(new() { senderId = sender, teamId = team + 1, continuedTime = 60 });
        Play($"wait InviteDialog[2]\nwait 0.5\npicture team-invited\ntap InviteDialog[2]/{answer}\nwait 1");
        Until(() => Asked("/team/msg/result") == 1);
        Play("wait 1");
        Assert.Equal(asksOn, SceneObject.First<InviteDialog>() != null);
    }
}
