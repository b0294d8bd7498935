using Lumo.App.Config;
using Lumo.App.UI;

namespace Lumo.App.Panel;

/// <summary>One role suit, and how far it is collected.</summary>
public class RoleSuitCell : Component
{
    const int NothingCollected = 0, Begun = 1;

    public Button chooseButton;
    public RawImageControl coverTexture;
    public Label processText, displayText;

    /// <summary>One child for each star.</summary>
    public Node starsGroup;

    public Image displayBg, displayCard, genderIcon;
    public Sprite maleIcon, femaleIcon;

    /// <summary>Lie over a suit that is not complete.</summary>
    public SceneObject unlockTop, unlockBottom;

    RoleSuitData? _suit;
    Action<RoleSuitData>? _choose;

    public void SetData(RoleSuitData suit, WebTextureLoader pictures, Action<RoleSuitData>? choose)
    {
        (_suit, _choose) = (suit, choose);
        coverTexture.Load(pictures, suit.cover);
        displayText.Text = suit.displayName ?? "";
        if (suit.progress is [var collected, var all, ..]) processText.Text = $"{collected}/{all}";
        for (var i = 0; i < starsGroup.Count; i++) starsGroup.Child(i).Object.Active = i < suit.rarity;

        var looks = UIDefaultResources.Instance;
        Show(displayBg, looks.GetSuitBg(suit.rarity));
        Show(displayCard, looks.GetSuitDisplayCard(suit.rarity));
        Show(genderIcon, (BodyType)suit.bodyType switch
        {
            BodyType.HumanFemale => femaleIcon,
            BodyType.HumanMale => maleIcon,
            _ => null,
        });
        unlockTop.Active = suit.status is NothingCollected or Begun;
        unlockBottom.Active = suit.status == NothingCollected;
    }

    protected override void OnCreated() => chooseButton.Clicked.Add(() => _choose?.Invoke(_suit!));

    static void Show(Image image, Sprite? sprite)
    {
        image.Object.Active = sprite;
        if (sprite) image.Sprite = sprite;
    }
}
