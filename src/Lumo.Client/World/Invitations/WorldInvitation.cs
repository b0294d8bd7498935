using Com.Orvin.Protobuf.World;
using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.Produce;
using Lumo.Character;

namespace Lumo;

/// <summary>A friend's invitation onto a map, with all that is needed to follow it.</summary>
sealed class WorldInvitation(InvitationPushReq push, GetMapInfoProxy.MapData map) : IMapInvitation
{
    const string Question = LocaleKey.InvitationPushCommand_OnResponse_notiData_agreeCallback_ShowDialog3Buttons;
    const int Ready = 0, Missing = -1, Outdated = -2, CheckFailed = -3, Downloading = -4;

    public event Action<string>? onStartDownloadScene
    {
        add => Stage.onStartDownloadScene += value;
        remove => Stage.onStartDownloadScene -= value;
    }

    public event Action<string, float>? onDownloadingScene
    {
        add => Stage.onDownloadingScene += value;
        remove => Stage.onDownloadingScene -= value;
    }

    public event Action<string, SceneDownloadResult>? onEndDownloadScene
    {
        add => Stage.onEndDownloadScene += value;
        remove => Stage.onEndDownloadScene -= value;
    }

    public string AssetName => map.mapInfo!.AssetName;

    public string MapName => map.mapInfo!.Name;

    public bool ConfigChanged => UnsavedEdits.Any;

    static BackgroundChangeControl Stage => BackgroundChangeControl.Instance;

    static UIDialogManager Dialogs => UIDialogManager.Instance;

    public void Show() => UINotificationManager.Instance.CreateNotification2Button(new()
    {
        notiType = UINotificationType.TwoButton,
        isAvatar = true,
        picture = push.InviterAvatar,
        title = push.InviterName,
        content = Locale.GetText(LocaleKey.InvitationPushCommand_OnResponse_notiData_content, MapName),
        agreeText = Locale.GetText(LocaleKey.InvitationPushCommand_OnResponse_notiData_agreeText),
        agreeCallback = () => Follow().Forget(),
        disagreeText = Locale.GetText(LocaleKey.InvitationPushCommand_OnResponse_notiData_disagreeText),
        disagreeCallback = () => Answer(InvitationAcceptStatus.Refuse).Forget(),
        countdown = push.CountdownDuration,
    });

    public Task CancelDownloadScene() => Stage.CancelDownloadScene();

    public Task<bool> SaveSelf() => CharacterManager.Instance.SaveSelf();

    public Task Undo() => UnsavedEdits.Undo();

    /// <summary>Who stays after all says so, or the inviter would wait.</summary>
    public async Task AcceptInvite()
    {
        if (!await Departure.To(UnsavedEdits.Question(Question), () => Answer(InvitationAcceptStatus.Accept)))
            await Answer(InvitationAcceptStatus.Refuse);
    }

    Task<bool> Answer(InvitationAcceptStatus status) =>
        LumoNetworkManager.Instance.AcceptInvite(push.InvitationId, status, map);

    async Task Follow()
    {
        switch (await Stage.CheckDownloadStatus(AssetName))
        {
            case Ready:
                await AcceptInvite();
                break;
            case Missing or Outdated or Downloading:
                Download();
                break;
            case CheckFailed:
                Dialogs.Toast(LumoNetError.ConnectionUnstable);
                break;
            default:
                Dialogs.Toast(Locale.GetText(LocaleKey.InvitationPushCommand_OnResponse_notiData_agreeCallback_Toast));
                break;
        }
    }

    /// <summary>A banner shows how far it is, and accepts in the end.</summary>
    void Download()
    {
        UINotificationManager.Instance.CreateNotificationDownload(new()
        {
            notiType = UINotificationType.Download,
            picture = map.mapInfo!.Thumbnail,
            title = MapName,
            content = Locale.GetText(LocaleKey.InvitationPushCommand_CreateDownloadNotification_notiData_content),
            data = this,
        }).Forget();
        Stage.DownloadScene(map.mapInfo);
    }
}
