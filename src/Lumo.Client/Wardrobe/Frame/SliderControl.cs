namespace Lumo.App.Panel;

/// <summary>The one slider that all cells share. It stands beside the menu of the screen that has opened it.</summary>
public class SliderControl : Component
{
    const float Seconds = 0.3f, Distance = 600;

    /// <summary>The one that is open.</summary>
    public static SliderControl? currentSlider;

    public static ISlider? SliderListener;

    public Slider _slider;
    public Label num;

    static SliderControl() => Loop.OnReset(() => (currentSlider, SliderListener) = (null, null));

    /// <summary>Slides in behind the screen's other controls, in place of the one that is open.</summary>
    public static SliderControl Open(Node screen, ISlider listener)
    {
        Close();
        currentSlider = Copy(Assets.Load<SliderControl>("Slider/SliderControl")!, screen);
        currentSlider.Node.MoveFirst();
        currentSlider.Init();
        SliderListener = listener;
        return currentSlider;
    }

    /// <returns>Whether one was open.</returns>
    public static bool Close()
    {
        if (currentSlider.OrNull() is not { } open) return false;
        open.DestroySelf();
        return true;
    }

    /// <summary>Shows another range and value without telling the listener. A range may run downwards.</summary>
    public void Show(float from, float to, float value)
    {
        var listener = SliderListener;
        SliderListener = null;
        _slider.Direction = from <= to ? SlideDirection.BottomToTop : SlideDirection.TopToBottom;
        (_slider.Min, _slider.Max) = (Math.Min(from, to), Math.Max(from, to));
        _slider.Value = value;
        ShowNumber(_slider.Value);
        SliderListener = listener;
    }

    public void DestroySelf()
    {
        if (currentSlider == this) currentSlider = null;

        // The finger is meant for the one that takes its place.
        var group = Get<UiGroup>()!;
        group.BlocksPointers = false;
        group.FadeTo(0, Seconds).OnDone(() => Destroy(Object));
    }

    void Init()
    {
        var group = Get<UiGroup>()!;
        var home = Node.Position;
        group.Alpha = 0;
        Node.Position = home + new Vector3(Distance, 0, 0);
        _slider.Changed.Add(OnValueChanged);
        Node.MoveWorldTo(home, Seconds).With(Ease.OutQuad);
        group.FadeTo(1, Seconds);
    }

    void OnValueChanged(float value)
    {
        ShowNumber(value);
        SliderListener?.OnValueChanger(value);
    }

    /// <summary>Whole, since a little below 0 would read "-0".</summary>
    void ShowNumber(float value) => num.Text = $"{(int)MathF.Round(value * 100, MidpointRounding.AwayFromZero)}";
}
