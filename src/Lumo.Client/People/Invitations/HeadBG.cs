using Lumo.App.Data;

namespace Lumo;

/// <summary>The head of somebody who is here.</summary>
public class HeadBG : PersonRow
{
    public RectNode intimacyParent;

    public void InitData(UserDataSingleInstanced person, WebTextureLoader pictures) => Show(person, pictures);

    protected override void OnPersonChanged(UserDataSingleInstanced person)
    {
        base.OnPersonChanged(person);
        intimacyParent.Object.Active = person.friendshipLevel > 0;
        ShowBadge(person.friendshipLevel, intimacyParent);
    }
}
