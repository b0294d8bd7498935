using Lumo.App.Config;

namespace Lumo.App.Panel;

public class ChestPanel() : BodyRegionPanel(4, 10, 7, 6, 5, 16, 17)
{
    /// <summary>One for each cell.</summary>
    public Sprite[] maleSprites, femaleSprites;

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        var icons = Pinch.GetBodyType() == BodyType.HumanFemale ? femaleSprites : maleSprites;
        foreach (var (cell, icon) in Cells.Zip(icons)) cell.Init(null, icon);
    }
}
