/*
 * Plays one scripted walk through the feed of a signed-in user, from the square through liking,
 * following and sharing to the comments, and takes a picture at each stop.
 */
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.UI;

namespace Lumo.Client.Tests;

public class FeedTests : AppTest
{
    public FeedTests()
    {
        // Sign-in and language are set before StartApp, so the pictures show the feed in English.
        HaveSignedIn();
        Settings.Set("language", "en");
    }

    [Fact]
    public void A_tour_of_the_feed()
    {
        StartApp();
        Reach("MainPanel");
        // The steps build on each other: the share panel has to be closed before the tabs are
        // tapped. The picture 0.1 after the like catches it sooner than the later ones. Names such
        // as likeToogle must match the app's spelling.
        Play("""
            patience 30
            tap tabbedNavigator/square
            wait PostCellView
            wait 1.5
            picture feed-1
            wait videoDisplay
            picture feed-2-film
            tap PostCellView[1]/likeToogle
            wait 0.1
            picture feed-3-like
            wait 0.7
            tap PostCellView[1]/followButton
            wait 1
            picture feed-4-liked
            tap PostCellView[1]/shareButton
            wait 0.5
            picture feed-5-share
            tap exitBtn
            tap FollowingTab
            wait 1.5
            picture feed-6-following
            tap NewestTab
            wait 1.5
            picture feed-7-newest
            tap PostCellView[1]/commentButton
            wait 2
            picture feed-8-comments
            """);
    }
}
