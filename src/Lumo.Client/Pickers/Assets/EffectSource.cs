/*
 * Pages through effects, with the picker's own entry heading the particle and the filter list. The
 * base class inserts that entry into the first page; this class chooses it by ListName and logs
 * the loaded page in a world room.
 */
using Lumo.App.Data;
using Lumo.App.Produce;
using Lumo.Character;
using Lumo.NativeServices;

namespace Lumo.App.CreatePanel;

public class EffectSource : CreateCommonDataSource
{
    const string Particles = "effectlist_effect", Filters = "effectlist_lut";

    /// <summary>
    /// With the own entry, 24 from the server make 25, five full rows of the default 5; without it,
    /// 20 make four.
    /// </summary>
    protected override int FirstPageSize => FirstEntry == null ? 20 : 24;

    protected override string? FirstEntry => ListName switch
    {
        Particles => Locale.GetText(LocaleKey.EffectSource_RefreshDataAPICall_result_data_Insert),
        Filters => Locale.GetText(LocaleKey.EffectSource_RefreshDataAPICall_result_data_Insert1),
        _ => null
    };

    protected override async Task<string?> RefreshDataAPICall()
    {
        var page = await base.RefreshDataAPICall();
        if (page != null && FirstEntry != null && UserRoom.IsWorld)
        {
            var list = ListName == Particles
                ? LumoAnalyticConsts.PANEL_PRO_EFFECT_PANEL : LumoAnalyticConsts.PANEL_PRO_FILTER_PANEL;
            // Without a character, the position after the map name stays empty.
            LumoAnalyticService.Instance.LogEvent(list, "map_xy", static () => $"{WorldManager.Instance.MapName}, "
                + CharacterManager.Instance.GetController().OrNull()?.GetSimplePosition());
        }

        return page;
    }
}
