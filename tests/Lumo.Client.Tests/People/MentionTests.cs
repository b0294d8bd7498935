/*
 * Plays through the two panels that add names and topics to a post, once per language. Each panel
 * gets an info object with a callback and a collection that it fills, and the test checks both
 * once the panel has closed. The same counter serves both callbacks.
 */
using System.Text;
using Lumo.App;
using Lumo.App.Tool;
using Lumo.App.Topic;

namespace Lumo.Client.Tests;

public class MentionTests : PeopleTest
{
    const string Topic = """<link="topic={0}"><color=#FF4B31>#{0}</color></link>""";

    [Theory]
    [InlineData("en")]
    [InlineData("zh")]
    public void Naming_people_and_a_topic_in_a_post(string language)
    {
        // Following goes both ways for each of the three, and the rows are written before the
        // program starts and loads them.
        foreach (var friend in (long[])[Mika, Noa, Leo])
        {
            Insert("INSERT INTO follow (account, target, at) VALUES (?1, ?2, 0)", Me, friend);
            Insert("INSERT INTO follow (account, target, at) VALUES (?1, ?2, 0)", friend, Me);
        }

        Open(language);
        Dictionary<string, long> people = new() { ["Somebody"] = 1 };
        var confirmed = 0;
        Panels.PushPanel(nameof(RemindPanel), new RemindInfo { confirmAction = () => confirmed++, dic = people });
        // The first cell is tapped twice and so is deselected again, leaving the third as the only
        // pick. The count is 1 although the dictionary started with an entry of its own.
        Play($"""
            wait RemindUserCell[3]
            wait 1
            picture mention-{language}
            tap RemindUserCell[1]
            tap RemindUserCell[3]
            wait 0.3
            picture mention-picked-{language}
            tap RemindUserCell[1]
            tap makesureButton
            """);
        Reach("MainPanel");
        Assert.Equal((1, 1), (confirmed, people.Count));

        List<VerticalItemData> topics = [];
        // The recent topics are one text parted by commas and must be saved before the panel
        // opens; the long one tests the layout of a chip.
        LocalDataTools.Instance.SaveLocalTopics("harbour,a very long topic that hardly fits on one chip,snow,cold jokes,late");
        Panels.PushPanel(nameof(TopicPanel), new TopicInfo { addTopics2Input = () => confirmed++, topics = topics });
        Play($"""
            wait TopicCell[3]
            wait 1
            picture topic-{language}
            tap createTopicIpf
            type sm
            wait TopicCell[2]
            wait 1
            picture topic-typed-{language}
            tap createTopic
            """);
        Reach("MainPanel");
        // The counter already stood at 1 from the first panel, so 2 means one more confirmation.
        Assert.Equal((2, "sm"), (confirmed, Assert.Single(topics).topicMsg));
    }
}
