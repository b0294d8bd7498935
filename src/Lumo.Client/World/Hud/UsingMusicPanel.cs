using Lumo.App.Panel;

namespace Lumo.App;

/// <summary>Names the piece of music in use, and lets it be removed.</summary>
public class UsingMusicPanel : Component
{
    /// <summary>Of the name, in characters.</summary>
    public int max_Lenth = 15;

    public Button cancelButton;
    public Label usingMusicName;

    readonly UIObjectAnimationHelper _slides = new();

    public event Action? Cancelled;

    /// <param name="name">Without one there is no bar.</param>
    public void UpdateText(string name)
    {
        Object.Active = name != "";
        usingMusicName.Text = name.Shortened(max_Lenth, "…");
    }

    /// <summary>Slides up with what has just been chosen.</summary>
    public void EnterAnimation(string name, Action arrived)
    {
        UpdateText(name);
        _slides.PlayEnterAnimation(Object, UIObjectAnimationHelper.Bottom, arrived);
    }

    protected override void OnCreated()
    {
        _slides.PrepareForUIAnimation(Object);
        cancelButton.Clicked.Add(() => Cancelled?.Invoke());
    }
}
