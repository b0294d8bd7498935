using Lumo.App;
using Lumo.App.Topic;

namespace Lumo.Client.Tests;

/// <summary>From the home screen to the post, with everything that is drawn on the way.</summary>
public class DrawnShootTests() : ShootTest(graphics: true)
{
    [Fact]
    public void A_photo_is_taken_and_published_and_the_stage_waits_for_the_next_one()
    {
        Play("picture shoot-0-home\n" + ToPhoto + "wait 1\npicture shoot-1-stage\ntap doProduceButton");
        Play("wait ProducePublishPanel\nwait 0.5\npicture shoot-2-publish\ntap messageInput\ntype Hello");
        Play("tap topicButton\nwait TopicPanel\nwait 1\npicture shoot-2-topics\ntap TopicCell[1]\nwait ProducePublishPanel");
        Play("wait 0.5\npicture shoot-2-topic");
        var taken = File.ReadAllBytes(Drafts.DraftDict.Values.Single().AssetPath);
        Play("tap publishButton\nwait ProduceSinglePanel\nwait 1\npicture shoot-3-again");
        Assert.Empty(Drafts.DraftDict);
        var post = Posts().Single();
        Assert.StartsWith("Hello <link=\"topic=", (string?)post["word"]);
        var texts = LocalDataTools.Instance;
        Until(() => texts.ReadTopics(LocalDataTools.topicSaveLatestPath) is [var recent]
            && texts.TopicsIn((string)post["word"]!).SequenceEqual([recent.topicMsg]));
        Assert.Equal(taken, Finish(HttpManager.Instance.DownloadWithGet((string)post["stream"]!)));

        Play("tap exitButton\nwait MainPanel\nwait 1\npicture shoot-4-home");
        Assert.False(RoomManager.Instance.InRoom);
    }

    [Fact]
    public void A_film_is_recorded_watched_and_published()
    {
        Play("tap makePhotoButton\nwait ProduceSinglePanel\nwait 0.5\npicture film-0\ntap doProduceButton");
        Play("wait ProducingPanel\nwait 1\npicture film-1-count\nwait pauseButtonSingle\nwait 2.5\npicture film-2");
        Play("tap pauseButton\nwait ProducePreviewPanel\nwait 1\npicture film-3-preview\ntap nextButton");
        Play("wait ProducePublishPanel\npicture film-4-publish\ntap dataShow\nwait showVideoPanel\nwait 1\npicture film-5-full");
        var film = Drafts.DraftDict.Values.Single();
        Play("key back\nwait gone showVideoPanel\ntap publishButton\nwait progressText\nwait 0.2\npicture film-6-upload");
        Play("wait ProduceSinglePanel\nwait 1\npicture film-7");
        Assert.Empty(Drafts.DraftDict);
        Assert.Equal(2, (int)Posts().Single()["type"]!);

        Play("tap exitButton\nwait MainPanel\ntap tabbedNavigator/information");
        Until(() => SceneObject.First<VideoPlayer>().OrNull() is { Playing: true, Position: > 1000 });
        Picture("film-8-played");
    }
}
