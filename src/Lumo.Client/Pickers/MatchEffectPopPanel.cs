/*
 * Gives the room's popup base class the effect list and its tab name.
 */
using Lumo.App.Data;

namespace Lumo.App.CreatePanel;

/// <summary>The effects, for a room.</summary>
public class MatchEffectPopPanel : ProducePopSubPanel
{
    public UIScrollView effect_List;

    protected override (UIScrollView, string) Kind => (effect_List, CurrentCellData.effect);
}
