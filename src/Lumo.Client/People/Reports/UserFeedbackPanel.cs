namespace Lumo.App;

public class UserFeedbackPanel : PhotoForm
{
    protected override (string, string) Place =>
        (AliyunOSSUpload.aliyun_UserFeedBackPath, "lumo-user-feedback-image-");

    protected override string VideoRefusal => LocaleKey.UserFeedbackPanel_AddPhoto_permission_GetImageFromGallery_Toast;

    /// <param name="data">What the feedback is about, as text.</param>
    public override void OnLoad(object? data) => Begin($"{data}");

    protected override async Task UpLoadData()
    {
        if (string.IsNullOrWhiteSpace(opinionInput.Text)) Say(LocaleKey.UserFeedbackPanel_UpLoadData_Toast);
        else if (await Dialogs.WhileLoading(Send()))
        {
            Say(LocaleKey.UserFeedbackPanel_UpLoadData_Toast2);
            Panels.RemovePanelsTo(ScreenName.UserSettingPanel, isResetHome: true);
            Done();
        }
    }

    async Task<bool> Send()
    {
        if (await StorePhotos() is not { } photoList)
        {
            Say(LocaleKey.UserFeedbackPanel_UpLoadData_Toast1);
            return false;
        }

        var device = Device.Facts;
        var deviceInfo = Locale.GetText(LocaleKey.UserFeedbackPanel_UpLoadData_deviceInfo,
            device.Kind, device.Model, device.System, BuildInfo.Instance.Version);
        var sent = await HttpManager.Instance.UserFeedBack(opinionInput.Text,
            DateTimeOffset.UtcNow.ToUnixTimeMilliseconds(), contactInput.Text, titltText.Text, photoList, deviceInfo);
        if (sent is { Ok: true, data: true }) return true;
        Dialogs.Toast(sent.error, 2);
        return false;
    }
}
