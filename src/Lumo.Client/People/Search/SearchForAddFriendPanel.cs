using Lumo.App.Search;

namespace Lumo.App.Panel;

/// <summary>The people whom a search has found, over the page with the field.</summary>
public class SearchForAddFriendPanel : ScreenBase
{
    public RichLabel txtSearchTitle;
    public UIScrollView scvUsers;
    public Button btnExit, btnContinueInput;

    /// <summary>What is looked for.</summary>
    public string searchTitle { get; private set; } = "";

    /// <summary>An answer is still to come.</summary>
    public bool IsWaiting => Array.Exists(Lists, list => list.Get<SearchOverScrollController>()!.IsWaiting);

    protected virtual UIScrollView[] Lists => [scvUsers];

    public virtual void Open(string text)
    {
        txtSearchTitle.Text = searchTitle = text;
        Object.Active = true;
        foreach (var list in Lists) list.Get<SearchOverScrollController>()!.Restart();
    }
}
