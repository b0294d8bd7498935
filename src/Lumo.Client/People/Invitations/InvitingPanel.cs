using Lumo.App.Data;
using Lumo.App.Panel;

namespace Lumo;

/// <summary>Who is with the user, and below them the friends who could be.</summary>
public abstract class InvitingPanel : BasePanel
{
    public Button exitButton;
    public Label titleHead;
    public GridGroup headGroup;
    public HeadBG headBg;
    public InviteFriendsSource Scroller;

    /// <summary>How many people fit here. The server says it with the list.</summary>
    protected int maxMember;

    readonly WebTextureLoader _pictures = new(32);
    readonly Dictionary<long, HeadBG> _dicHead = [];

    /// <summary>Says above them how many there are: {0} = people, {1} = places.</summary>
    protected abstract string Title { get; }

    public override void OnLoad(object? data)
    {
        exitButton.Clicked.Add(Close);
        Scroller.OnFriendsChange += most =>
        {
            maxMember = most;
            ShowCount();
        };
    }

    protected override void OnDestroyed() => _pictures.CleanCache();

    /// <summary>Who is there already stays as they are.</summary>
    protected void Add(UserDataForUpdate person)
    {
        if (_dicHead.ContainsKey(person.id)) return;
        var head = _dicHead[person.id] = Copy(headBg, headGroup.Node);
        head.InitData(UserDataManager.Instance.UpdateData(person)!, _pictures);
        ShowChange();
    }

    protected void Remove(long userId)
    {
        if (!_dicHead.Remove(userId, out var head)) return;
        Destroy(head.Object);
        ShowChange();
    }

    /// <summary>Only who is not here can be invited.</summary>
    void ShowChange()
    {
        ShowCount();
        Scroller.Get<UIScrollView>()!.RefreshActiveCellViews();
    }

    void ShowCount() => titleHead.Text = maxMember == 0 ? "" : string.Format(Title, _dicHead.Count, maxMember);
}
