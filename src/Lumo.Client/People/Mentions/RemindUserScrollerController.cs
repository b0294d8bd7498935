namespace Lumo.App;

/// <summary>Fills the list of people, and keeps those who are picked.</summary>
public class RemindUserScrollerController : CellListController<FansFeedData, RemindUserCell>
{
    public RemindUserCell remindUserCell;

    Dictionary<string, long> _dic = [];
    Button? _confirm;

    protected override RemindUserCell Template => remindUserCell;

    /// <param name="confirm">Shows while somebody is picked.</param>
    public void Set(Dictionary<string, long> dic, Button confirm) => (_dic, _confirm) = (dic, confirm);

    public void AddUser(long id, string name)
    {
        _dic.TryAdd(name, id);
        OnPicksChanged();
    }

    public void DeleteUser(string name)
    {
        _dic.Remove(name);
        OnPicksChanged();
    }

    protected override void Fill(RemindUserCell cell, UIScrollViewData entry) =>
        cell.SetData((FansFeedData)entry.data!, Pictures, this, isRemind: false);

    /// <summary>A refresh would forget the marks of those who are picked.</summary>
    void OnPicksChanged()
    {
        _confirm.OrNull()?.Object.Active = _dic.Count > 0;
        List.enablePulldownRefresh = _dic.Count == 0;
    }
}
