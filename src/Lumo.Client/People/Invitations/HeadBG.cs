using Com.Orvin.Protobuf.World;
using Lumo.App.Data;

namespace Lumo;

/// <summary>The head of somebody who is here.</summary>
public class HeadBG : PersonRow
{
    public RectNode intimacyParent;

    public void Init(PlayerInfo info, WebTextureLoader pictures) => Show(UserDataManager.Instance.UpdateData(new()
    {
        id = (long)info.Id,
        name = info.Name,
        avatar = info.Avatar,
        friendshipLevel = (int)info.FriendshipLevel,
    })!, pictures);

    protected override void OnPersonChanged(UserDataSingleInstanced person)
    {
        base.OnPersonChanged(person);
        intimacyParent.Object.Active = person.friendshipLevel > 0;
        ShowBadge(person.friendshipLevel, intimacyParent);
    }
}
