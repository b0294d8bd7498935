namespace Lumo.App.CreatePanel;

public class EffectSource : CreateCommonDataSource
{
    const string Particles = "effectlist_effect", Filters = "effectlist_lut";

    protected override int FirstPageSize => FirstEntry == null ? 20 : 24;

    protected override string? FirstEntry => ListName switch
    {
        Particles => Locale.GetText(LocaleKey.EffectSource_RefreshDataAPICall_result_data_Insert),
        Filters => Locale.GetText(LocaleKey.EffectSource_RefreshDataAPICall_result_data_Insert1),
        _ => null
    };
}
