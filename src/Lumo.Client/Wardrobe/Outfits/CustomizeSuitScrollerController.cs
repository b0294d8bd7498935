/*
 * Picks and fills the cells of the outfit list and alters its entries after a save, rename or
 * delete. An entry with null data gets the cell that saves, any other the outfit cell. The marked
 * outfit is remembered by id, so the mark survives a reload that replaces the entries.
 */
using Lumo.App.Data;

namespace Lumo.App.Panel;

/// <summary>Fills the list of outfits, of which the one that was worn or saved last is marked.</summary>
public class CustomizeSuitScrollerController : ListController
{
    public CustomizeSuitCell suitCell;
    public CustomizeSuitAddCell addCell;

    /// <summary>
    /// Compared with each outfit's id in Fill; stays -1 until SetSelected is called.
    /// </summary>
    long _suitId = -1;

    public Action? AddPressed { get; set; }

    public Action<CustomizeSuitSingleInstanced>? Pressed { get; set; }

    public Action<CustomizeSuitSingleInstanced>? LongPressed { get; set; }

    /// <summary>
    /// Looked up on first use, and again should the kept one test false.
    /// </summary>
    CustomizeSuitDataSource Source => field ? field : field = Get<CustomizeSuitDataSource>()!;

    public override ListCell GetCellForData(object? data) => data == null ? addCell : suitCell;

    public override void SetDataForCell(ListCell cell, UIScrollViewData data)
    {
        if (cell is CustomizeSuitAddCell add) add.clickAction = AddPressed;
        else if (data.data is CustomizeSuitSingleInstanced outfit) Fill((CustomizeSuitCell)cell, outfit);
    }

    public void StartLoadData() => List.ReloadWhenFree();

    public void SetSelected(long id)
    {
        _suitId = id;
        List.RefreshInPlace();
    }

    /// <summary>Right behind the entry that saves outfits.</summary>
    public void AddCell(CustomizeSuitData outfit)
    {
        // Index 0 belongs to the entry without data, which has to stay first.
        List.AddOrInsertScrollViewData(Source.CreateUIScrollViewData(outfit), 1);
        SetSelected(outfit.id);
    }

    public void DeleteCell(CustomizeSuitSingleInstanced outfit)
    {
        // Matches the data object, not the id, so callers pass the outfit that a cell's callback
        // handed them.
        List.dataList.RemoveAll(entry => entry.data == outfit);
        List.RefreshInPlace();
    }

    /// <summary>The outfit has another name.</summary>
    public void RefreshAtIndex(CustomizeSuitSingleInstanced outfit)
    {
        // A new name can need more or less room, so the height is measured again before the list
        // refreshes.
        foreach (var entry in List.dataList.Where(entry => entry.data == outfit))
            entry.cellSize = Source.GetCellHeight(outfit.Name);
        List.RefreshInPlace();
    }

    void Fill(CustomizeSuitCell cell, CustomizeSuitSingleInstanced outfit) => cell.SetData(
        outfit, outfit.ID == _suitId, PinchDataManager.Instance.isOpenNormalGenderToggle, Pictures, Pressed, LongPressed);
}
