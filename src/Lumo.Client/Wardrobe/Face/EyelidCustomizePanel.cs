namespace Lumo.App.Panel;

/// <summary>The shape of the eyes and the lines around them.</summary>
public class EyelidCustomizePanel() : HeadRegionPanel(24, 25, 26, 27, 28, 29, 36, 37, 31, 30, 32, 33, 35, 34)
{
    /// <summary>Upper lines with a second colour have it in their names.</summary>
    const string TwoColours = "_highlight_";

    public PatternChangeButton upEyeLine, downEyeLine;
    public ColorChangeButton eyeLineColor, eyeLineHighlightColor;
    public ToggleChangeButton eyeLineHighlight;

    protected override void BindCells()
    {
        Bind(eyeLineHighlight, ToggleChangeCallback, "pid_EnableHighlight_bool");
        Bind(downEyeLine, "eyeline_down", none: true, ["pid_eyeline_down_texture"]);
        Bind(upEyeLine, "eyeline", none: false, ["pid_eyeline_texture"], UpEyeLinePatternCallback);
        Bind(eyeLineColor, "hair_color", alpha: true, "pid_eyeline_color0");
        Bind(eyeLineHighlightColor, "EyeLine_color", alpha: true, "pid_EyeLine_Color1");
    }

    void UpEyeLinePatternCallback(string line)
    {
        var has = line.Contains(TwoColours);
        eyeLineHighlight.Allow(has);
        eyeLineHighlightColor.Allow(has);
    }

    void ToggleChangeCallback(string value)
    {
        if (value == "0") SliderControl.Close();
        if (value is "0" or "1") eyeLineHighlightColor.Object.Active = value == "1";
    }
}
