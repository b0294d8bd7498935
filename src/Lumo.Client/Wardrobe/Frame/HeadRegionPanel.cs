namespace Lumo.App.Panel;

/// <summary>An editor for one region of the head: a slider for each cell, and whatever else a region has.</summary>
/// <param name="indexArray">The head's sliders that the cells move, from top to bottom.</param>
public abstract class HeadRegionPanel(params int[] indexArray) : CellPanel
{
    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        foreach (var (cell, index) in Cells.Zip(indexArray))
            Pinch.SetNormalSlider(cell, new SliderValueChangerHeadParam(), index, OnClickCell);
    }
}
