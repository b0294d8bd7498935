namespace Lumo.App.Panel;

/// <summary>An editor for one region of the body: a slider for each cell.</summary>
/// <param name="indexArray">The body's sliders that the cells move, from top to bottom.</param>
public abstract class BodyRegionPanel(params int[] indexArray) : CellPanel
{
    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        foreach (var (cell, index) in Cells.Zip(indexArray))
            Pinch.SetNormalSlider(cell, new SliderValueChangerBodyParam(), index, OnClickCell);
    }
}
