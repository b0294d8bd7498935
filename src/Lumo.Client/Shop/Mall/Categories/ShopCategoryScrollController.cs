/*
 * Fills the cells of the category list, handing each one its entry's CategoryData and the picture
 * loader.
 */
namespace Lumo.App;

public class ShopCategoryScrollController : CellListController<CategoryData, LevelTwoContainer>
{
    public LevelTwoContainer lvTwoContainer;

    protected override LevelTwoContainer Template => lvTwoContainer;

    protected override void Fill(LevelTwoContainer cell, UIScrollViewData entry) =>
        cell.SetData((CategoryData)entry.data!, Pictures);
}
