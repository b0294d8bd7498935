namespace Lumo.App.Tool;

public static class ListTool
{
    /// <summary>Inserts at the nearest position that exists, and answers it.</summary>
    public static int SimpleInsert<T>(int index, T item, ref List<T> list)
    {
        index = Math.Clamp(index, 0, list.Count);
        list.Insert(index, item);
        return index;
    }
}
