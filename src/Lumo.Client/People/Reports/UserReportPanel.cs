using System.Net;

namespace Lumo.App;

public class UserReportPanel : PhotoForm
{
    ReportData _reportData;

    protected override (string, string) Place =>
        (AliyunOSSUpload.aliyun_UserReportPath, "lumo-user-report-image-");

    protected override string VideoRefusal => LocaleKey.UserReportPanel_AddPhoto_permission_GetImageFromGallery_Toast;

    /// <param name="data">A <see cref="ReportData"/> with its reason.</param>
    public override void OnLoad(object? data)
    {
        _reportData = (ReportData)data!;
        Begin(Locale.GetText(LocaleKey.UserReportPanel_OnLoad_titltText_text, _reportData.title));
    }

    protected override async Task UpLoadData()
    {
        if (!await Dialogs.WhileLoading(Send())) return;
        Say(LocaleKey.UserReportPanel_UpLoadData_Toast);
        Panels.RemovePanelsTo(_reportData.lastPanel);
        Done();
    }

    async Task<bool> Send()
    {
        if (await StorePhotos() is not { } photoList)
        {
            Dialogs.Toast(LumoNetError.ConnectionUnstable, 2);
            return false;
        }

        var sent = await HttpManager.Instance.UserReport($"{_reportData.type}", _reportData.sourceId,
            _reportData.reporterId, _reportData.accusedId, opinionInput.Text, photoList,
            WebUtility.UrlEncode(_reportData.title));
        if (sent.Ok) return true;
        Dialogs.Toast(sent.error, 2);
        return false;
    }
}
