namespace Lumo.App.UI;

/// <summary>The overlay that lists what the user has just collected.</summary>
public class LumoRewardView : LumoScrollView
{
    public TextGraphic Title;

    public override void Init()
    {
        onItemRemove -= RemoveItemWithData;
        onItemRemove += RemoveItemWithData;
        Title.Text = Locale.GetText(LocaleKey.LumoRewardScrollView_Title);
    }
}
