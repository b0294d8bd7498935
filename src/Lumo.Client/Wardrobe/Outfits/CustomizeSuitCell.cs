/*
 * Shows one outfit in a list cell and passes taps and holds on to the callbacks it was given.
 * OnCreated hooks up the button, while SetData swaps the outfit and callbacks in the fields, so a
 * cell filled again reports its new outfit without further handlers.
 */
using Lumo.App.Config;
using Lumo.App.Data;

namespace Lumo.App.Panel;

/// <summary>One outfit. A tap wears it; holding it asks what to do with it.</summary>
public class CustomizeSuitCell : ListCell
{
    public RichLabel DisplayText;
    public RawImageControl ThumbnailImage;
    public Image Selected, genderIcon;
    public Sprite maleIcon, femaleIcon;

    CustomizeSuitSingleInstanced _outfit;
    Action<CustomizeSuitSingleInstanced>? _pressed, _longPressed;

    public void SetData(
        CustomizeSuitSingleInstanced outfit, bool isSelected, bool showGender, WebTextureLoader pictures,
        Action<CustomizeSuitSingleInstanced>? pressed, Action<CustomizeSuitSingleInstanced>? longPressed)
    {
        (_outfit, _pressed, _longPressed) = (outfit, pressed, longPressed);
        DisplayText.Text = outfit.Name ?? "";
        DisplayText.Color = isSelected ? EditorCell.SelectedInk : EditorCell.Ink;
        // The mark stays active and is hidden by its alpha: 1 when selected, 0 otherwise.
        Selected.Color = Color.White with { A = isSelected ? 1 : 0 };
        genderIcon.Object.Active = showGender;
        // Any body type other than HumanFemale gets the male icon.
        genderIcon.Sprite = outfit.BodyType == (int)BodyType.HumanFemale ? femaleIcon : maleIcon;
        ThumbnailImage.Load(pictures, outfit.Thumbnail);
    }

    protected override void OnCreated()
    {
        var button = Get<HoldButton>()!;
        button.Clicked.Add(() => _pressed?.Invoke(_outfit));
        button.Held.Add(() => _longPressed?.Invoke(_outfit));
    }
}
