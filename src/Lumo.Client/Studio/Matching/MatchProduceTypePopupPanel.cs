using Lumo.App.LumoUI;
using Lumo.App.Panel;

namespace Lumo;

/// <param name="callback">Hears each choice at once, a length when the finger is lifted.</param>
public sealed record MatchProduceTypePopupPanelData(Action<LumoProduceType> callback);

/// <summary>Chooses what a group shoots. It stays until whoever has opened it takes it away.</summary>
public class MatchProduceTypePopupPanel : SheetPopupPanel
{
    const float ShortSeconds = 15;

    public RectNode bottomPanel;
    public Toggle photoToggle, shortVideoToggle, advanceToggle;
    public LumoSlider slider;
    public Label sliderText;

    Action<LumoProduceType>? _choose;

    protected override RectNode Sheet => bottomPanel;

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        _choose = (data as MatchProduceTypePopupPanelData)?.callback;
        Offers(photoToggle, ProduceMode.photo, static () => 0);
        Offers(shortVideoToggle, ProduceMode.shortvideo, static () => ShortSeconds);
        Offers(advanceToggle, ProduceMode.advance, () => slider.Value);
        slider.Changed.Add(seconds => sliderText.Text = $"{(int)seconds}");
        slider.OnSlideFinish = seconds => Choose(ProduceMode.advance, seconds);
        shortVideoToggle.IsOn = true;
    }

    public override void OnBeforeEnter() => StageView.MakeRoomFor(Sheet.Area.Height);

    public override void OnBeforeExit() => StageView.MakeRoomFor(0);

    void Offers(Toggle toggle, ProduceMode mode, Func<float> seconds) => toggle.Changed.Add(isOn =>
    {
        if (!isOn) return;
        slider.Object.Active = sliderText.Object.Active = mode == ProduceMode.advance;
        Choose(mode, seconds());
    });

    void Choose(ProduceMode mode, float seconds) => _choose?.Invoke(new(true, mode, seconds));
}
