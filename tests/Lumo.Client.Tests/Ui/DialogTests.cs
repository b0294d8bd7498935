/*
 * Checks the dialogs and toasts: the answers they give, focus, input, failures, dimming and the
 * user agreement. Most dialogs report to a shared list of answer codes, and the tests check both
 * the codes and that the page is free again afterwards. Answers arrive while a dialog closes, not
 * at the press, so time has to pass before they are compared. Names, long texts and icons vary so
 * that each template is shown at least once with realistic content.
 */
using Lumo.App.Panel;
using Lumo.App.Tool;

namespace Lumo.Client.Tests;

public class DialogTests : DialogTest
{
    [Fact]
    public void Every_dialog_answers_with_the_code_of_its_button()
    {
        // Codes are zero-based: button3 answers 2. A cancel button or a tap on the shade answers
        // -1. Delete answers 2 because the empty entry before it keeps its index.
        var coin = Lumo.App.UI.UIDefaultResources.Instance.coin;
        (string Name, Func<bool> Show, string Button, int Code)[] cases =
        [
            ("message", () => Dialogs.ShowDialogMessageBox(
                "Cache cleared", "<b>128 MB</b> are free again.", "OK", Answers.Add), "button1", 0),
            ("long", () => Dialogs.ShowDialogMessageBox(
                "Error", string.Concat(Enumerable.Repeat("It went wrong. ", 300)), "OK", Answers.Add), "button1", 0),
            ("two", () => Dialogs.ShowDialog2Buttons("退出登录", "确定退出当前账号吗？", "取消", "退出", Answers.Add), "button2", 1),
            ("three", () => Dialogs.ShowDialog3Buttons(
                "Leave", "Save your changes?", "Stay", "Drop", "Save", Answers.Add), "button3", 2),
            ("paragraphs", () => Dialogs.ShowDialog2ButtonsMultiContent(
                "Slot", ["Buy a slot?", "You have 480."], "No", "Buy", Answers.Add), "button1", 0),
            ("paragraphs-long", () => Dialogs.ShowDialog2ButtonsMultiContent(
                "Rules", [.. Enumerable.Repeat("Be kind to everybody you meet here.", 60)], "No", "Yes", Answers.Add),
                "button2", 1),
            ("icon", () => Dialogs.ShowDialog2ButtonsWithIcon(
                "Coins", coin, "Buy 320?", "No", "Buy", Answers.Add), "button2", 1),
            ("icons", () => Dialogs.ShowDialog1ButtonsWithIcon(
                "Yours", [coin, coin], "For signing in", "Take", Answers.Add), "button1", 0),
            ("invite", () => Dialogs.ShowInviteDialog(null, Answers.Add), "button3", 2),
            ("actions", () => Dialogs.ShowPopupActionSheet(
                ["Copy", "", "Delete"], [0, 0, 1], Answers.Add), "text Delete", 2),
            ("actions-all", () => Dialogs.ShowPopupActionSheet(
                [.. "ABCDEFGHI".Select(c => $"{c}")], [], Answers.Add, 1), "cancelButton", -1),
            ("options", () => Dialogs.ShowGraphicDialog(
                "Resolution", ["Low", "Medium", "High"], "High", Answers.Add), "text Medium", 1),
            ("options-shade", () => Dialogs.ShowGraphicDialog(
                "Resolution", ["Low"], "Low", Answers.Add), "540 1500", -1),
            ("update", () => Dialogs.ShowUpdateDialog(
                "New: the snow map\nClothes load faster", "", Answers.Add), "buttonOK", 0),
            ("agreement", () => Dialogs.ShowUserAgreementDialog(
                string.Concat(Enumerable.Repeat("Be kind. ", 200)), Answers.Add), "AgreementButton", 0)
        ];

        foreach (var (name, show, button, code) in cases)
        {
            // The list is shared by the cases, so it must be emptied for the comparison with a
            // single code to hold.
            Answers.Clear();
            Assert.True(show(), name);
            Look("dialog-" + name);
            // The invite dialog is the one case that leaves the page undimmed.
            Assert.Equal(name != "invite", Dimming.Object.Active);
            Play("tap " + button);
            // Straight after the tap there is no answer yet. It has arrived by the time AssertFree
            // has passed.
            Assert.Empty(Answers);
            AssertFree();
            Assert.Equal([code], Answers);
        }
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(2, 2)]
    [InlineData(5, -1)]
    public void Only_the_default_caption_is_highlighted(int defaultButton, int highlighted)
    {
        Dialogs.ShowDialog3Buttons("", "", "a", "b", "c", null, defaultButton);
        var dialog = Shown<PopupDialog3Buttons>()!;
        // An index outside the three buttons, such as 5, highlights none of them. The expected -1
        // matches no position.
        Assert.Equal(
            Enumerable.Range(0, 3).Select(i => i == highlighted ? BaseDialog.HighlightColor : BaseDialog.CaptionColor),
            [dialog.button1Text.Color, dialog.button2Text.Color, dialog.button3Text.Color]);
    }

    [Fact]
    public void Tab_goes_on_to_the_next_button_and_enter_presses_it()
    {
        Dialogs.ShowDialog3Buttons("Leave", "Save your changes?", "Stay", "Drop", "Save", Answers.Add, 2);
        // Focus starts on the default button, 2. The first tab wraps round to 0 and the second
        // reaches 1, which enter presses.
        Play("wait 0.3\nkey tab\nkey tab\nkey enter");
        AssertFree();
        Assert.Equal([1], Answers);
    }

    [Fact]
    public void A_double_click_answers_only_the_front_one_of_two_dialogs()
    {
        // Adding 10 tells the answers of the rear dialog apart: its first button gives 10, its
        // second would give 11.
        Dialogs.ShowDialog2Buttons("First", "Behind", "No", "Yes", result => Answers.Add(10 + result));
        Dialogs.ShowDialog2Buttons("Second", "In front", "No", "Yes", Answers.Add);
        var front = (PopupDialog2Buttons)Dialogs.curDialog!;
        Frames();
        var at = $"{(int)front.button2.Node.Position.X} {(int)front.button2.Node.Position.Y}";

        // A tap one frame after the dialog appeared must not answer it.
        Play($"tap {at}");
        Look("dialog-two-at-once");
        Assert.Empty(Answers);

        // The second click comes 0.05 seconds later, while the front dialog is closing. It must
        // neither answer twice nor fall through to the dialog behind.
        Play($"double {at} 0.05");
        Advance(0.25);
        Assert.Equal([1], Answers);
        Assert.False(TapReachesPage());

        Answer("button1");
        Assert.Equal([1, 10], Answers);
        AssertFree();
    }

    [Fact]
    public void A_text_callback_keeps_its_dialog_open_and_an_empty_input_answers_with_the_hint()
    {
        SoftKeyboard.Height = 700;
        List<string> texts = [];
        Dialogs.ShowDialog2ButtonsWithInput("Rename", "My outfit", "Cancel", "Save", (_, text) =>
        {
            texts.Add(text);
            // True keeps the dialog open. The first text makes the count 1 and returns true, the
            // second makes it 2 and lets the dialog close.
            return texts.Count < 2;
        });
        var dialog = Shown<PopupDialog2ButtonsWithInput>()!;
        // Nothing has been typed, so the callback receives the hint, My outfit.
        Answer("button2");

        Play("type 海港");
        Look("dialog-input");
        // With the keyboard up the panel moves to half its height plus 50: a panel 600 high goes
        // to 350.
        Assert.Equal(dialog.rectPanel.Area.Height / 2 + 50, dialog.rectPanel.AnchoredPosition.Y, 0.1);

        Play("hold button2 0.4");
        Assert.Equal(["My outfit", "海港"], texts);
        AssertFree();
    }

    [Fact]
    public void Faults_of_callers_and_templates_leave_the_interface_free()
    {
        Dialogs.ShowDialogMessageBox("", "", "OK", _ => throw new InvalidOperationException("plain"));
        Answer("button1");
        ExpectLogged("plain");
        AssertFree();

        Dialogs.ShowDialog2ButtonsWithInput(
            "", "", "a", "b", (_, _) => throw new InvalidOperationException("with text"));
        Answer("button1");
        ExpectLogged("with text");
        AssertFree();

        // A null list makes building the dialog fail. The fault is logged, the call returns false,
        // and nothing may stay behind to block the page.
        Assert.False(Dialogs.ShowDialog2ButtonsMultiContent("", null!, "a", "b", Answers.Add));
        ExpectLogged(nameof(NullReferenceException));
        AssertFree();

        Dialogs.ShowDialogMessageBox("", "", "OK", Answers.Add);
        // Destroys the dialog from outside, so it gives no answer. The next one must still open,
        // and closing it twice must give a single -1.
        EngineObject.DestroyNow(Dialogs.curDialog!.Object);
        Dialogs.ShowDialogMessageBox("", "", "OK", Answers.Add);
        Dialogs.CloseDialog();
        Dialogs.CloseDialog();
        AssertFree();
        Assert.Equal([-1], Answers);

        var name = Dialogs.AskName("", "", "a", "b");
        Dialogs.CloseDialog();
        AssertFree();
        // Closing without a choice completes the task with null, so a caller that awaits the name
        // is not left waiting.
        Assert.Null(Finish(name));
    }

    [Fact]
    public void What_takes_the_place_of_all_dialogs_covers_the_page_too()
    {
        Dialogs.ShowDialogMessageBox("Bought", "It is yours.", "OK", Answers.Add);
        Dialogs.ShowDialog2ButtonsWithInput("Name", "", "No", "Yes", null);
        // The first dialog answers -1 and the second has no callback. The new dialog follows at
        // once, so the fading out of the old dimming must not take the new one's with it.
        Dialogs.CloseDialogs();
        Dialogs.ShowDialogMessageBox("Signed out", "Somebody else is here.", "OK", Answers.Add);
        Advance(0.5);
        Assert.Equal([-1], Answers);
        Assert.Equal((true, 0.3f), (Dimming.Object.Active, Dimming.Color.A));
        Answer("button1");
        AssertFree();
    }

    [Fact]
    public void A_new_toast_replaces_the_fading_one_and_lets_touches_through()
    {
        // A toast that contains the withheld text is not shown. It has to be reset before the next
        // toast.
        Dialogs.Withheld = LumoNetError.ConnectionUnstable;
        Dialogs.Toast($"[-1, {LumoNetError.ConnectionUnstable}]");
        Assert.Null(Shown<Messagebox>());
        Dialogs.Withheld = null;

        Dialogs.Toast("Saved");
        Look("toast");
        var bar = Shown<Messagebox>()!;
        Advance(2.15);
        // After 2.15 seconds the toast is about halfway through its fade. The next toast reuses
        // the same bar and must bring it back to full alpha.
        Assert.Equal(0.5, bar.messageText.Color.A, 0.1);

        Dialogs.Toast(string.Concat(Enumerable.Repeat("The picture could not be saved. ", 4)), 2);
        Assert.Equal(1, bar.messageText.Color.A);
        Look("toast-long");
        Assert.InRange(bar.background.Rect.Area.Width, 600, 920);
        Assert.True(bar.messageText.LineCount > 1);
        Assert.True(TapReachesPage());
        // With 2 as its second argument the toast is still opaque after these three seconds and
        // gone after two more.
        Advance(3);
        Assert.Equal(1, bar.messageText.Color.A);
        Advance(2);
        Assert.False(bar);
    }

    [Theory]
    [InlineData(2, false, 90)]
    [InlineData(30, true, 60)]
    public void A_long_update_description_scrolls(int lines, bool scrolls, float space)
    {
        Dialogs.ShowUpdateDialog(string.Join('\n', Enumerable.Repeat("Better", lines)), null, null);
        Frames(2);
        var dialog = Shown<PopupDialogUpdate>()!;
        Assert.Equal((scrolls, space), (dialog.scroll.Vertical, dialog.bottomSpaceBox.Rect.Area.Height));
        // The box follows its text up to 400 and then scrolls: a text 120 high gives 120, one 1200
        // high gives 400.
        Assert.Equal(Math.Min(400, dialog.describeText.PreferredHeight), dialog.scroll.Rect.Area.Height, 1.0);
    }

    [Fact]
    public void The_agreement_is_asked_for_once_a_second_until_it_comes()
    {
        List<double> asked = [];
        Server.Switches.Requested += _ => asked.Add(Clock.Real);
        // Only the first request fails, so exactly two requests are expected, at least one second
        // apart on the real clock.
        Server.Switches.Add(new("/login/agreement", Lumo.Server.Outcome.Fail) { Times = 1 });
        Dialogs.ShowUserAgreementDialog("", null);
        var dialog = Shown<UserLoginAgreementDialog>()!;

        Finish(dialog.GetLoginGetUserAgreement());
        Assert.NotEqual("", dialog.contentText.Text);
        Assert.True(asked is [var first, var second] && second - first >= 1);
    }

    [Fact]
    public void Declining_the_agreement_warns_once_and_then_quits()
    {
        Dialogs.ShowUserAgreementDialog("Terms", Answers.Add);
        Answer("DisAgreementButton");
        Assert.NotEqual("", Shown<Messagebox>()!.messageText.Text);
        Assert.False(Loop.Quitting);

        Shown<UserLoginAgreementDialog>()!.DisAgreementButton.Clicked.Invoke();
        // The second refusal quits the app without calling the callback, so the list of answers
        // stays empty.
        Assert.True(Loop.Quitting);
        Assert.Empty(Answers);
    }
}
