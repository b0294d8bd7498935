/*
 * Loads the categories and turns them into list entries of known height. ProcessRefreshResultList
 * replaces the loaded entries by their children that have kinds, adds up the heights to find where
 * each section begins, and passes these positions to the tabs. HeightOf reckons from the layout's
 * settings, so it has to change along with the layout of a section.
 */
using Lumo.App.Panel;

namespace Lumo.App;

/// <summary>Makes one section of each part of the mall, and tells the tabs beside the list where it begins.</summary>
public class ShopItemCategoryDataSource : JsonListDataSource<CategoryData, CategoryData>
{
    const float ToastSeconds = 3;

    /// <summary>The layout of a section, to measure by.</summary>
    public ColumnGroup lvTwoVertLayoutGroup;

    public RectNode lvTwoTitleRT;
    public GridGroup levelThreeGrid;
    public int cellPerRow = 3;
    public RectNode rightContainer;
    public LeftContainerContent leftContainerContent;

    protected override async Task<string?> RefreshDataAPICall()
    {
        var reply = await HttpManager.Instance.GetCategoryList();
        if (reply.IsRefused) UIDialogManager.Instance.Toast(reply.error, ToastSeconds);
        return reply.data;
    }

    protected override void ProcessRefreshResultList(List<UIScrollViewData> entries)
    {
        // ToList runs the query at once; left lazy, it would read the entries only after they are
        // cleared below.
        var parts = entries.SelectMany(entry => ((CategoryData)entry.data!).subCategoryList)
            .Where(part => part.subCategoryList.Count > 0).ToList();
        entries.Clear();
        var scroller = Get<ListScroller>()!;
        var (position, last) = (0, 0);
        List<(string Name, float Position)> tabs = [];
        foreach (var part in parts)
        {
            last = HeightOf(part.subCategoryList.Count);
            entries.Add(new(part, last));
            tabs.Add((part.category, position));
            position += last + (int)scroller.Spacing;
        }

        // Also the last section can be scrolled to the top.
        var padding = scroller.Padding;
        // With a view of 1000, a last section of 400 and 20 above, this gives 581. A section
        // taller than the view gives 0.
        padding.Bottom = Math.Max((int)rightContainer.Area.Height - last - padding.Top + 1, 0);
        scroller.Padding = padding;
        leftContainerContent.LoadTabs(tabs);
    }

    int HeightOf(int kinds)
    {
        // Rounds up: 7 kinds at 3 per row give 9 / 3 = 3 rows, with 2 gaps between them.
        var rows = (kinds + cellPerRow - 1) / cellPerRow;
        var grid = levelThreeGrid;
        return (int)(lvTwoVertLayoutGroup.Spacing + lvTwoTitleRT.Area.Height + rows * grid.Cell.Y
            + (rows - 1) * grid.Spacing.Y + grid.Padding.Top + grid.Padding.Bottom);
    }
}
