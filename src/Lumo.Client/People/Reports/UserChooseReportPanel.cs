namespace Lumo.App;

public class UserChooseReportPanel : ReasonPanel
{
    ReportData _reportData;

    /// <param name="data">A <see cref="ReportData"/> without its reason.</param>
    public override void OnLoad(object? data)
    {
        _reportData = (ReportData)data!;
        base.OnLoad(data);
    }

    protected override void Choose(string reason)
    {
        _reportData.title = reason;
        Panels.PushPanel(ScreenName.UserReportPanel, _reportData);
    }
}
