namespace Lumo.App.Panel;

/// <summary>The splash. Two back presses leave a start-up that takes too long.</summary>
public class LoginLodingPanel : BasePanel
{
    const float FadeSeconds = 0.5f;

    public Image bg, bg1;

    public override void OnLoad(object? data)
    {
    }

    protected override void OnCreated()
    {
        bg1.Color = Color.White with { A = 0 };
        bg1.FadeTo(1, FadeSeconds);
    }

    protected override void OnFrame() => CheckExitApp();
}
