namespace Lumo.App.CreatePanel;

public class ShotSource : CreateCommonDataSource
{
    protected override int FirstPageSize => 24;

    protected override string FirstEntry => Locale.GetText(LocaleKey.ShotSource_RefreshDataAPICall_result_data_Insert);
}
