namespace Lumo.App.Panel;

/// <summary>A pattern, and the cells that mean something only with one.</summary>
public class FaceProperty
{
    public PatternChangeButton? patternChangeButton;
    public List<ColorChangeButton> colorChangeButtons = [];
    public List<SliderChangeButton> sliderChangeButtons = [];

    public FaceProperty()
    {
    }

    public FaceProperty(PatternChangeButton pattern, params IEnumerable<ColorChangeButton> colors) =>
        (patternChangeButton, colorChangeButtons) = (pattern, [.. colors]);

    /// <summary>Puts the other cells to sleep while no pattern is chosen.</summary>
    public void CheckIsEmpty() => Allow(!patternChangeButton || !patternChangeButton.IsPattenNull());

    public void Allow(bool allowed)
    {
        foreach (var cell in colorChangeButtons.Concat<EditorCell>(sliderChangeButtons)) cell.Allow(allowed);
    }
}
