namespace Lumo;

/// <summary>A message that counts down while it is on top, and may be tapped.</summary>
public class UINotificationSingle : UINotificationBase
{
    public Button selfButton;

    public override void Init(UINotificationData data)
    {
        base.Init(data);
        selfButton.Clicked.Clear();
        if (data.agreeCallback != null) selfButton.Clicked.Add(() => Answer(data.agreeCallback));
    }
}
