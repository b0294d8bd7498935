namespace Lumo.App.Panel;

public delegate void SliderCallback(float value);

/// <summary>A cell that opens the shared slider for one value of the avatar, and closes it at the next tap.</summary>
public class SliderChangeButton : EditorCell, ISlider
{
    public Image selectedMark, icon;
    public RichLabel sliderText;

    /// <summary>Called when a tap has opened the slider.</summary>
    public Action<SliderChangeButton>? onClickAction;

    SliderValueChangerBase? _valueChanger;
    SliderCallback? _callback;
    SliderControl? _slider;

    protected override RectNode Picture => icon.Rect;

    protected override TextGraphic Caption => sliderText;

    bool IsOpen => _slider && _slider == SliderControl.currentSlider;

    /// <param name="changer">What the cell moves.</param>
    /// <param name="callback">Told of every value that was written.</param>
    public void SetValueChanger(SliderValueChangerBase? changer, SliderCallback? callback = null)
    {
        (_valueChanger, _callback) = (changer, callback);
        RefreshValue();
    }

    /// <param name="text">None or an empty one keeps the name.</param>
    /// <param name="sprite">None keeps the icon.</param>
    public void Init(string? text, Sprite? sprite)
    {
        if (!string.IsNullOrEmpty(text)) sliderText.Text = text;
        if (sprite) icon.Sprite = sprite;
    }

    public void SetSelected(bool selected) => selectedMark.Object.Active = selected;

    /// <summary>Also colours the name.</summary>
    public void Mark(bool selected)
    {
        SetSelected(selected);
        sliderText.Color = selected ? SelectedInk : Ink;
    }

    public void OnClick()
    {
        if (IsOpen)
        {
            _slider = null;
            SetSelected(false);
            SliderControl.Close();
            return;
        }

        _slider = SliderControl.Open(InParents<BasePanel>()!.Node, this);
        RefreshValue();
        onClickAction?.Invoke(this);
    }

    public void OnValueChanger(float value)
    {
        if (_valueChanger == null) return;
        _valueChanger.SetValue(value);
        _callback?.Invoke(value);
    }

    protected override void OnCreated() => Get<Button>()!.Clicked.Add(OnClick);

    void RefreshValue()
    {
        if (!IsOpen || _valueChanger == null) return;
        var (min, max) = (_valueChanger.GetMin(), _valueChanger.GetMax());
        if (min == max) (min, max) = (0, 1);
        _slider!.Show(min, max, _valueChanger.GetValue());
    }
}
