using Lumo.App.Config;
using Lumo.App.Data;

namespace Lumo.App.Panel;

/// <summary>One avatar of the account.</summary>
public class RoleCardCell : ListCell
{
    public RawImageControl roleThumbnail;
    public Image genderIcon;
    public Sprite femaleIcon, maleIcon;
    public Button deleteRoleButton, useRoleButton;

    /// <summary>In place of the button, on the one that is in use.</summary>
    public Button activeRoleButton;

    /// <summary>All that is drawn.</summary>
    public Node card;

    UserBodyParameter? _body;

    public Action<UserBodyParameter>? Use { get; set; }

    public Action<UserBodyParameter>? Delete { get; set; }

    public void SetData(UserBodyParameter body, bool isInUse, WebTextureLoader pictures)
    {
        _body = body;
        roleThumbnail.Load(pictures, body.bodyThumbnail);
        genderIcon.Sprite = body.bodyType == (int)BodyType.HumanMale ? maleIcon : femaleIcon;
        activeRoleButton.Object.Active = isInUse;
        useRoleButton.Object.Active = !isInUse;
    }

    public void SetScale(float scale) => card.LocalScale = new(scale, scale, 1);

    protected override void OnCreated()
    {
        useRoleButton.Clicked.Add(() => Use?.Invoke(_body!));
        deleteRoleButton.Clicked.Add(() => Delete?.Invoke(_body!));
    }
}
