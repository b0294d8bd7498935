namespace Lumo;

/// <summary>One entry of a list: what its cell shows, and the cell's length along the list.</summary>
public class UIScrollViewData(object? data, int size)
{
    public object? data = data;
    public int cellSize = size;
}
