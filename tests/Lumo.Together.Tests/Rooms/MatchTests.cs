using System.Text.Json.Nodes;
using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Produce;
using Lumo.Character;

namespace Lumo.Client.Tests;

public class MatchTests : AppTest
{
    /// <summary>Virtual pixels up to which a sheet and the button above it cover the stage.</summary>
    const float AboveDone = 920;

    public MatchTests()
    {
        HaveSignedIn();
        Settings.Set("region", "oversea");
        StartApp();
        Server.Switches.Do("residents", "full");
        Reach(ScreenName.MainPanel);
        Until(() => CameraDirector.Instance._status == CameraDirector.CameraStatus.Main);
    }

    /// <summary>A tap on an avatar says who that is.</summary>
    void MeetTheOther()
    {
        var other = Assert.Single(LumoNetworkManager.Instance.GetOtherPlayers().Values);
        var avatar = CharacterManager.Instance.GetController(other)!;
        var chest = avatar.Node.Position + Vector3.UnitY * 0.7f * avatar.assetController!.characterBodyInfo.Height;
        Input.Tap(Camera.Main!.ToScreen(chest).AsVector2());
        Play("wait PlayerMessagePopupPanel/playerName\npicture match-03-card");
        var card = SceneObject.First<PlayerMessagePopupPanel>()!;
        Assert.Equal(LumoNetworkManager.Instance.GetUserInfo(other)!.name, card.playerName.Text);
        card.RefreshData(new(new() { id = 1, name = "Who is no resident and says nothing" }));
        Assert.Equal("Nothing written yet", card.introduceText.Text);
        Play("wait gone PlayerMessagePopupPanel");
    }

    [Fact]
    public void Somebody_alone_shoots_a_photo_with_one_stranger()
    {
        Panels.PushPanel(ScreenName.ProduceMainPanel);
        Play("wait ProduceMainPanel\nwait 0.5\ntap twoPlayersToggle\npicture match-00-entrance\ntap multipleProduceButton");
        Play("wait MatchingPanel\nwait 2\npicture match-01-matching\nwait loadingBox\nwait 0.5\npicture match-02-found");
        Play("wait MatchProduceTypePopupPanel\nwait 1\npicture match-03-mode");
        Assert.All(CharacterManager.Instance.GetControllers(), static avatar =>
            Assert.True(Camera.Main!.ToScreen(avatar.Node.Position).Y > AboveDone));
        MeetTheOther();
        Play("tap photoToggle\nwait 0.5\npicture match-04-photo");
        Play("tap finishModeButton\nwait 0.5\npicture match-05-applying\nwait MatchBackgroundPopPanel\nwait cell2\nwait 1");
        Play("wait gone MatchBackgroundPopPanel/backButton");
        Play("picture match-06-backgrounds\ntap cell2\nwait 4\npicture match-07-background\ntap finishBackgroundButton");
        Play("wait MatchChooseLocalPanel\nwait 1\npicture match-08-own\ntap actionButton\nwait cell2\nwait 1\ntap cell2\nwait 1");
        Play("picture match-09-motion\nkey back\nwait gone MatchMotionPopPanel\nwait readyButton\ntap readyButton\nwait 0.5");
        Play("picture match-10-ready\nwait MatchPhotoPanel\nwait 1\npicture match-11-countdown\nwait photoButton\nwait 2");
        Play("picture match-12-pose\ntap photoButton\nwait MatchFinishPanel\nwait 1\npicture match-13-finish\ntap nextButton");
        Play("wait ProducePublishPanel\nwait 1\npicture match-14-publish\ntap publishButton\nwait MainPanel\nwait 1\npicture match-15-home");
        Assert.Contains("@", (string?)Posts().Single()["word"]);
        Assert.False(RoomManager.Instance.InRoom);
        Assert.False(LumoNetworkManager.Instance.RoomService.IsConnected);
    }
}
