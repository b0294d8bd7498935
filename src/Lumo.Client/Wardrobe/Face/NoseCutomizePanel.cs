namespace Lumo.App.Panel;

public class NoseCutomizePanel() : HeadRegionPanel(38, 40, 39)
{
    public PatternChangeButton noseParten;

    protected override void BindCells() =>
        Bind(noseParten, "noseline", none: true, ["pid_noseline_texture"], PatternCallBack);

    /// <summary>A nose without a line has no shape to see.</summary>
    void PatternCallBack(string line)
    {
        if (line == "") SliderControl.Close();
        foreach (var cell in Cells) cell.Allow(line != "");
    }
}
