using Lumo.App.Data;
using Lumo.App.UI;

namespace Lumo;

/// <summary>Somebody who has been found to shoot with. A ring around the picture pulses.</summary>
public class PlayerAvatarSlot : Component
{
    const float GrowSeconds = 1.5f, FadeSeconds = 0.8f, Faint = 0.6f, Small = 0.8f;

    public Image background;
    public RawImageControl playerAvatar;
    public RichLabel playerName;
    public Label nameMask;
    public Font otherFont, selfFont;

    public void Init(WebTextureLoader pictures, UserInformation player)
    {
        playerName.Text = nameMask.Text = player.name;
        playerName.Font = player.id == DataManager.Instance.userInfo?.id ? selfFont : otherFont;
        ShowPicture(pictures, player.avatar).Forget();
        Pulse().Forget();
    }

    async Task ShowPicture(WebTextureLoader pictures, string address)
    {
        playerAvatar.Texture = UIDefaultResources.Instance.defaultProfileHead;
        var picture = await pictures.GetTexture(address);
        if (this && picture) playerAvatar.Texture = picture;
    }

    async Task Pulse()
    {
        while (this)
        {
            background.Color = background.Color with { A = Faint };
            background.Rect.LocalScale = new(Small);
            background.Rect.ScaleTo(Vector3.One, GrowSeconds);
            await Wait.Seconds(GrowSeconds);
            if (!this) return;
            background.FadeTo(0, FadeSeconds);
            await Wait.Seconds(FadeSeconds);
        }
    }
}
