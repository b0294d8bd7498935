namespace Lumo.App;

public class UserChooseReportPanel : ReasonPanel
{
    ReportData reportData;

    /// <param name="data">A <see cref="ReportData"/> without its reason.</param>
    public override void OnLoad(object? data)
    {
        reportData = (ReportData)data!;
        base.OnLoad(data);
    }

    protected override void Choose(string reason)
    {
        reportData.title = reason;
        Panels.PushPanel(ScreenName.UserReportPanel, reportData);
    }
}
