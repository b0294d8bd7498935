using Lumo.App.Data;

namespace Lumo.App.CreatePanel;

/// <summary>Chooses effects, filters, texts and stickers.</summary>
public class EffectPanel : CreateBasePanel
{
    public UIScrollView effect_List;

    protected override (UIScrollView, string) Kind => (effect_List, CurrentCellData.effect);
}
