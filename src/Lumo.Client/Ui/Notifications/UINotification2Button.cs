/*
 * Adds two answer buttons and a countdown ring to the base banner, where a button's action goes
 * through Answer and a time-out through PlayExitAnimation.
 */
namespace Lumo;

/// <summary>An invitation. Its time runs on every layer, and a ring shows how much has passed.</summary>
public class UINotification2Button : UINotificationBase
{
    public Image countdown;
    public Button refuseButton, acceptButton;
    public TextGraphic refuseText, acceptText;

    float _totalCountdown;

    public override void Init(UINotificationData data)
    {
        // The time left at this moment counts as the whole, so a record laid out again with 4
        // seconds left starts an empty ring.
        base.Init(data);
        (_totalCountdown, countdown.FillAmount) = (data.countdown, 0);
        SetUp(acceptButton, acceptText, data.agreeText, data.agreeCallback);
        SetUp(refuseButton, refuseText, data.disagreeText, data.disagreeCallback);
    }

    /// <summary>Always counts as ignored, also after a button.</summary>
    public override void PlayExitAnimation(bool ignoreCall)
    {
        acceptButton.Interactable = refuseButton.Interactable = false;
        base.PlayExitAnimation(true);
    }

    protected override void OnFrame()
    {
        // Replaces the base countdown, which waits for the picture; this one needs only the
        // record.
        if (Leaving || Record is not { } data) return;
        data.countdown -= Clock.Delta;
        countdown.FillAmount = Maths.Share(_totalCountdown, 0, data.countdown);
        if (data.countdown <= 0) PlayExitAnimation(true);
    }

    void SetUp(Button button, TextGraphic caption, string text, Action? action)
    {
        caption.Text = text;
        button.Interactable = true;
        // A banner can be set up for another record, whose tap must not run the earlier action
        // too.
        button.Clicked.Clear();
        button.Clicked.Add(() => Answer(action));
    }
}
