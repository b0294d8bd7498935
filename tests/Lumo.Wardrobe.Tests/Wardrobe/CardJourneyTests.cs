/*
 * Plays journeys through the avatar cards and the suit mall as a user would make them. Begin
 * starts the client, Play carries out a script of taps, drags and waits, and the assertions in
 * between look at the client's state and at what the server returns. The scripts build on each
 * other within a test, since each goes on from the screen that the last one left.
 */
using Lumo.App.Config;
using Lumo.App.Data;
using Lumo.Server;

namespace Lumo.Client.Tests;

public class CardJourneyTests() : WardrobeJourneyTest(graphics: true)
{
    /// <summary>The picture that others see beside the name.</summary>
    string? Face => UserDataManager.Instance.GetData(Me)?.avatar;

    [Fact]
    public void A_closed_window_asks_about_unsaved_changes()
    {
        Begin();
        // Marks the avatar as changed without editing it, which is enough for closing to ask
        // first.
        Avatar.configChanged = true;
        Loop.Close();
        // The first button calls the closing off, so the loop keeps running and the next Close
        // asks again.
        Play("tap PopupDialog3Buttons/button1\nwait gone PopupDialog3Buttons");
        Assert.False(Loop.Quitting);
        Loop.Close();
        // The third button gives up the changes and closes. Quitting may follow some frames later,
        // hence the wait.
        Play("tap PopupDialog3Buttons/button3");
        Until(() => Loop.Quitting);
        Assert.False(Avatar.configChanged);
    }

    [Fact]
    public void A_second_avatar_is_made_changed_and_deleted()
    {
        Begin();
        var first = DataManager.Instance.GetCurrentCharacterBodyId();
        // Collects each picture seen so far. Add returns false for a known one, so the assertions
        // below prove that every change brings a new picture.
        var faces = new HashSet<string?> { Face };
        Play("""
            tap playerRoleButton
            tap RolecardButton
            wait RoleCardCell
            tap addRoleButton
            tap roles2/male
            tap startButton
            wait faceButton
            tap RolecardButton
            wait RoleCardCell[2]
            wait 0.5
            picture cards
            drag scroller by 500 0 in 0.2
            wait 0.5
            """);
        Assert.Equal(BodyType.HumanMale, Avatar.GetBodyType());
        Assert.True(faces.Add(Face));
        // While the fault lasts, the server answers the change with an error. The male avatar must
        // stay, with no second controller left over; the same tap works once the fault is gone.
        using (Fault("/body/set", Outcome.Fail, "503"))
            Play("tap useRoleButton\nwait text \"Couldn't change your avatar. Please try again\"");
        Assert.Equal(BodyType.HumanMale, Avatar.GetBodyType());
        Assert.Single(Character.CharacterManager.Instance.GetControllers());

        Play("""
            tap useRoleButton
            wait text "Avatar changed"
            wait faceButton
            wait 0.5
            picture changed
            """);
        // Even the return to the first avatar has to give a picture that was not seen before.
        Assert.True(faces.Add(Face));
        // The first body is worn again under its old id, and changing does not leave anything
        // marked as unsaved.
        Assert.Equal((BodyType.HumanFemale, first, false),
            (Avatar.GetBodyType(), DataManager.Instance.GetCurrentCharacterBodyId(), Avatar.configChanged));

        // A new start shows that the choice was kept beyond the running client.
        BeginAgain();
        Assert.Equal(BodyType.HumanFemale, Avatar.GetBodyType());
        // The card of the avatar being worn refuses to be deleted. The other one goes after the
        // dialog is confirmed, and its card must disappear.
        Play("""
            tap playerRoleButton
            tap RolecardButton
            wait RoleCardCell[2]
            tap RoleCardCell[1]/deleteRoleButton
            wait text "You're wearing this one. Change first, then delete"
            drag scroller by -500 0 in 0.2
            wait 0.5
            tap RoleCardCell[2]/deleteRoleButton
            tap PopupDialog2Buttons/button2
            wait gone RoleCardCell[2]
            wait text 2
            tap exitButton
            wait faceButton
            """);
    }

    [Fact]
    public void A_complete_role_suit_becomes_an_avatar()
    {
        Begin();
        // The pieces have to be owned before the mall is opened, so that the suit is complete and
        // can be turned into an avatar.
        Grant("coat_rain_post", "top_shirt_post", "bottom_shorts_post", "shoes_boots_post", "acc_hat_cap_post",
            "acc_held_bag_post");
        LumoURI.OpenURL("kuvo://panel://RoleSuitMallPanel");
        Play("""
            wait RowCell2
            wait 0.5
            picture mall
            tap RowCell1
            tap ItemButton
            tap SuitItem[2]
            wait 0.5
            picture piece
            tap 540 100
            wait gone SuititemDialog
            tap StoryToggle
            wait 0.5
            picture story
            tap 540 2200
            wait gone ItemStoryCell
            wait 0.5
            picture complete
            tap processText
            wait RoleSuitPanel
            tap RowCell1
            wait text "Avatar changed. The one before is in Avatar cards"
            wait playerRoleButton
            wait 0.5
            picture suit
            """);
        // The hat stands for the suit's pieces: it must be among the accessories that are now
        // worn.
        Assert.Contains("cn_acc_hat_cap_post", Avatar.accessoriesAssets.Select(part => part.CleanedName));
        // Asks the server itself: the suit has become a second body, and the one from before still
        // exists.
        Assert.Equal(2, DataManager.ReadBodies(Finish(HttpManager.Instance.GetBodyList()).data)!.Count);
    }
}
