/*
 * Walks through each list of the notice centre as a user would, in both languages, and takes a
 * picture at each stop. What the others did is written to the server's database first, so the
 * program finds it all at its start. Every list is left again for NoticeMainPanel, which Reach
 * confirms before the next one is opened; only the official news stays open at the end.
 */
using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Notice;
using Lumo.Server.Notices;

namespace Lumo.Client.Tests;

public class NoticeListTests : PeopleTest
{
    [Theory]
    [InlineData("en")]
    [InlineData("zh")]
    public void Reading_what_others_did(string language)
    {
        // The post belongs to the user, so that likes and comments on it concern them.
        var post = Publish(Me, "The first boat of the day");
        var comment = Insert("INSERT INTO comment (post, type, account, content, created) VALUES (?1, 1, ?2, ?3, 0)",
            post, Me, "Who else is up?");
        // The reply names the comment as its parent and has type 2, whereas the comment itself has
        // type 1 and no parent.
        var reply = Insert("""
            INSERT INTO comment (post, type, parent, account, content, created) VALUES (?1, 2, ?2, ?3, ?4, 0)
            """, post, comment, Noa, "I am. Save me the seat by the window, and bring a scarf: it was cold out there.");
        Tell(NoticeType.Follow, Mika);
        Tell(NoticeType.Like, Mika, post);
        // This like is for the comment, so it passes both ids, while the one before it passes the
        // post alone.
        Tell(NoticeType.Like, Leo, post, comment);
        Tell(NoticeType.Comment, Noa, post, reply);
        // The mention sits in a post by Ida, as a link tag in the text that carries a user id.
        Tell(NoticeType.Mention, Ida, Publish(Ida, "With <link=\"userId=1\"><color=#FF4B31>@Mira </color></link>"));
        // A friend request is a row in a table of its own and does not go through Tell.
        Insert("INSERT INTO friend_request (account, target, at) VALUES (?1, ?2, ?3)", Leo, Me, Server.Backend.Now);

        Open(language);
        // Waiting for the second like cell makes sure that both likes are loaded before the
        // picture is taken.
        Play($"""
            wait noticeCountBG
            wait 1
            picture notices-home-{language}
            tap noticeButton
            wait NoticeMainPanel
            wait officalCountImage
            picture notices-{language}
            tap likeButton
            wait NoticeLikeCell[2]
            wait 1
            picture notices-likes-{language}
            tap exitButton
            """);
        Reach("NoticeMainPanel");
        // Following back swaps followButton for cancelButton in the cell, so the wait proves that
        // the change has arrived.
        Play($"""
            tap followButton
            wait NoticeFollowCell
            wait 1
            picture notices-followers-{language}
            tap NoticeFollowCell/followButton
            wait NoticeFollowCell/cancelButton
            tap exitButton
            """);
        Reach("NoticeMainPanel");
        Play($"""
            tap commentButton
            wait NoticeCommentCell
            wait 1
            picture notices-comments-{language}
            tap NoticeCommentCell
            """);
        // A tap on the comment opens its thread above the list, so it takes two steps back to
        // reach NoticeMainPanel.
        Reach("CommentSubPanel");
        Play($"wait 1\npicture notices-thread-{language}\ntap closeButton");
        Reach("NoticeCommentPanel");
        Play("tap exitButton");
        Reach("NoticeMainPanel");
        Play($"tap remindButton\nwait PostCellView\nwait 1\npicture notices-mentions-{language}\ntap exitButton");
        Reach("NoticeMainPanel");
        // The status text takes the place of the buttons once the request is accepted, and the
        // second picture has to wait for it.
        Play($"""
            tap addFriendButton
            wait NoticeFriendRequestCell
            wait 1
            picture notices-requests-{language}
            tap acceptButton
            wait requestStatusText
            picture notices-accepted-{language}
            tap exitButton
            """);
        Reach("NoticeMainPanel");
        Play($"tap officalButton\nwait NoticeOfficialCell\nwait 1\npicture notices-news-{language}");
    }
}
