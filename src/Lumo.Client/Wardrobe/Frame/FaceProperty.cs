namespace Lumo.App.Panel;

/// <summary>A pattern, and the cells that mean something only with one.</summary>
public class FaceProperty(PatternChangeButton pattern, params IEnumerable<EditorCell> cells)
{
    readonly List<EditorCell> _cells = [.. cells];

    public void Add(EditorCell cell) => _cells.Add(cell);

    /// <summary>Puts the other cells to sleep while no pattern is chosen.</summary>
    public void CheckIsEmpty()
    {
        foreach (var cell in _cells) cell.Allow(!pattern.empty);
    }
}
