using Lumo.App.Data;

namespace Lumo.App;

/// <summary>Somebody who can be picked.</summary>
public class RemindUserCell : FollowCell
{
    public Toggle selectedToggle;

    FansFeedData _data;
    RemindUserScrollerController _picks;

    public override void SetData(
        FansFeedData data, WebTextureLoader textureLoader, UIScrollViewControllerBase controller, bool isRemind)
    {
        (_data, _picks) = (data, (RemindUserScrollerController)controller);
        base.SetData(data, textureLoader, controller, isRemind);
        selectedToggle.SetSilently(data.isSelected);
    }

    protected override void OnPersonChanged(UserDataSingleInstanced person)
    {
        base.OnPersonChanged(person);
        HideFollowButtons();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        selectedToggle.Changed.Add(CallBackUserInfo);
    }

    void CallBackUserInfo(bool isPicked)
    {
        _data.isSelected = isPicked;
        var name = _data.user.name ?? "";
        if (isPicked) _picks.AddUser(_data.user.id, name);
        else _picks.DeleteUser(name);
    }
}
