/*
 * Checks the memory that lists keep of their choices, by a key for each list. Single choices hold
 * a current, a last and a used id with display names; multiple choices live in a dictionary of
 * their own, selectMoreDic. Both belong to the shared CurrentCellData.Instance.
 */
using Lumo.App.Data;

namespace Lumo.Client.Tests;

public class ChooserMemoryTests : ClientTest
{
    static CurrentCellData Memory => CurrentCellData.Instance;

    static (long Current, long Last, long InUse) Of(string key) =>
        (Memory.GetCurrent(key), Memory.GetLast(key), Memory.GetUsingID(key));

    [Fact]
    public void A_list_remembers_its_choice_the_one_before_and_what_is_in_use()
    {
        Memory.RestCurrentSelectCompeletly("music");
        Assert.Equal(((-1, -1, -1), false), (Of("music"), Memory.SelectDicHasKey("music")));
        // An unknown list answers -1 for all three ids, but setting one creates its record, in
        // which the other two read 0.
        Memory.SetUsingID("music", 5);
        Assert.Equal((0, 0, 5), Of("music"));

        Memory.SetLast("music", 1, "A");
        Memory.SetCurrent("music", 2, "B");
        // Without a name the earlier one stays, so id 3 still shows "B".
        Memory.SetCurrent("music", 3, selectMore: false);
        Assert.Equal(((3, 1, 5), "B"), (Of("music"), Memory.GetCurrentDisplayName("music")));

        // This reset puts both the current and the last id to -1 but spares the id in use and the
        // last name. The complete one below clears the id in use too.
        Memory.ResetCurrentSelect("music");
        Assert.Equal(((-1, -1, 5), "", "A"),
            (Of("music"), Memory.GetCurrentDisplayName("music"), Memory.GetLastDisplayName("music")));
        Memory.RestCurrentSelectCompeletly("music");
        Assert.Equal((-1, -1, -1), Of("music"));
    }

    [Fact]
    public void Several_choices_are_held_once_each_until_all_is_cleared()
    {
        Memory.SetCurrent("effects", 7, true);
        Memory.SetCurrent("effects", 7, true, "again");
        Memory.ResetCurrentSelectMore("effects", 8);
        Assert.Equal([7], Memory.selectMoreDic["effects"].Select(entry => entry._id));
        // A reset entry is not removed but keeps its place with id -1, so choosing 7 again appends
        // a second entry.
        Memory.ResetCurrentSelectMore("effects", 7);
        Memory.SetCurrent("effects", 7, true);
        Assert.Equal([-1, 7], Memory.selectMoreDic["effects"].Select(entry => entry._id));
        Assert.False(Memory.SelectDicHasKey("effects"));

        Memory.SetCurrent("stage", 1);
        Memory.SetCurrentBackGroundAuthorName("Ada");
        Memory.ClearAllData();
        Assert.False(Memory.selectMoreDicHasKey("effects") || Memory.SelectDicHasKey("stage"));
        Assert.Equal("", Memory.GetCurrentBackGroundAuthor());
    }
}
