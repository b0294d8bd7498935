using Lumo.App;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.NativeServices;

namespace Lumo;

/// <summary>
/// The last step of every shoot, and of a draft: a caption, who may see it, and then it is published or kept.
/// </summary>
public partial class ProducePublishPanel : BasePanel, IRoomStepCallback
{
    const int CaptionLimit = 250, Everybody = 0, OnlyMe = 2;
    const float TypingPause = 1;

    static readonly string[] VisibilityTexts =
    [
        LocaleKey.ProducePublishPanel_OnLoad_permissionText_text,
        LocaleKey.ProducePublishPanel_OnLoad_permissionText_text1,
        LocaleKey.ProducePublishPanel_OnLoad_permissionText_text2
    ];

    public Button exitButton, publishButton, SaveToDraftButton, permissionButton, dataShow, remindButton, topicButton;
    public TextInput messageInput;
    public Label fontCount, permissionText, progressText;
    public SceneObject loadingPanel, VideoPlayButton;
    public Image progressImage;
    public RawImageControl preview;
    public FullView showVideoPanel;

    ProducePublishData? _work;
    WorkUpload? _upload;
    Texture? _cover;
    string _keptCaption = "";
    int _visible;
    bool _shouldExit, _published;

    /// <summary>From the tap on the button until the work is published or has failed.</summary>
    bool _processing;

    // While the drafts are still those of the user.
    static ProducePublishPanel() => Account.OnLeft(() =>
    {
        foreach (var panel in UIPanelManager.Instance.Panels.OfType<ProducePublishPanel>()) panel.KeepWords();
    });

    static RoomManager Rooms => RoomManager.Instance;

    public override void OnLoad(object? work)
    {
        if (work is not ProducePublishData given) return;
        _work = given;
        exitButton.Clicked.Add(Close);
        publishButton.Clicked.Add(Publish);
        SaveToDraftButton.Clicked.Add(AskToKeep);
        remindButton.Clicked.Add(PickPeople);
        topicButton.Clicked.Add(PickTopic);
        permissionButton.Clicked.Add(() => Dialogs.ShowPermissionDialog(_visible, ChooseVisibility));
        var cover = ShowCover(given);
        dataShow.Clicked.Add(async () =>
        {
            await cover;
            if (this && !_shouldExit) showVideoPanel.Open(preview, given);
        });
        messageInput.Changed.Add(CountMessage);
        messageInput.Text = given.inputContent ?? "";
        _keptCaption = messageInput.Text;
        CountMessage(messageInput.Text);
        messageInput.Changed.Add(text => WriteDownSoon(text).Forget());
        given.visible = Math.Max(given.visible, Everybody);
        ChooseVisibility(given.visible);
        VideoPlayButton.Active = given.publishType == ProducePublishType.Video;
        if (Rooms.IsMatch) (exitButton.Object.Active, disableBackKey) = (false, true);
        Rooms.ActiveRoom?.RoomStepMachine?.SetStateCallback(ScreenName.ProducePublishPanel, this);
        cover.Forget();
    }

    public override void OnEnter()
    {
        _work?.onEnter?.Invoke();
        StickersControl.Instance.CanvasRaycast = false;
    }

    /// <summary>
    /// A friend may have called the user away, and nobody comes back to this page then. A work that is published, or whose
    /// author has signed out, is no draft any more.
    /// </summary>
    public override void OnBeforeExit() => WriteDown();

    public override void OnExit()
    {
        _work?.onExit?.Invoke();
        StickersControl.Instance.CanvasRaycast = true;
    }

    public override bool CanPopPanel()
    {
        if (_processing) return false;
        if (_shouldExit) return true;
        if (showVideoPanel.IsOpen)
        {
            showVideoPanel.Close();
            return false;
        }

        if (Rooms.IsFriends)
        {
            GoOn();
            return false;
        }

        _shouldExit = true;
        KeepWords();
        RoomStep.Back(this);
        return false;
    }

    public Task PrepareExit()
    {
        KeepWords();
        _shouldExit |= !_processing;
        return Task.CompletedTask;
    }

    public bool OnLoopRoom()
    {
        if (_processing) return false;
        _shouldExit = true;
        if (Rooms.IsLocal) NextTake.MakeReady();
        return true;
    }

    public void OnDisconnect()
    {
        KeepWords();
        _shouldExit = true;
    }

    protected override void OnFrame()
    {
        loadingPanel.Active = _processing;
        if (!_processing) return;
        var progress = _upload?.Progress ?? 0;
        (progressImage.FillAmount, progressText.Text) = (progress, $"{(int)(progress * 100)}%");
    }

    protected override void OnQuit() => KeepWords();

    protected override void OnDestroyed() => Destroy(_cover);

    async Task ShowCover(ProducePublishData work)
    {
        var file = work.thumbnails.FirstOrDefault() ?? work.assetPath;
        var cover = await Wait.OnWorker(() => File.Exists(file) ? Texture.Decode(File.ReadAllBytes(file)) : null);
        if (this) preview.Texture = _cover = cover;
        else Destroy(cover);
    }

    void CountMessage(string text)
    {
        var count = messageInput.Get<InputFieldCharacterLimit>()!.CharacterCount;
        fontCount.Text = $"{count}/{CaptionLimit}";
        fontCount.Color = fontCount.Color with { A = count < CaptionLimit ? 1 : 0.5f };
    }

    /// <param name="choice">Another one changes nothing.</param>
    void ChooseVisibility(int choice)
    {
        if (choice is < Everybody or > OnlyMe) return;
        _visible = choice;
        permissionText.Text = Locale.GetText(VisibilityTexts[choice]);
    }

    /// <summary>Whoever stops typing for a moment finds the words again after a killed program.</summary>
    async Task WriteDownSoon(string text)
    {
        await Wait.Seconds(TypingPause, real: true);
        if (this && messageInput.Text == text) WriteDown();
    }

    void WriteDown()
    {
        var draft = DraftDataManager.Instance.DraftDict.GetValueOrDefault(Path.GetFileName(_work?.assetPath) ?? "");
        if (draft != null && (draft.content ?? "", draft.visible) != (messageInput.Text, _visible)) Save();
    }

    /// <summary>Friends have no way back: they return together to where they choose.</summary>
    void GoOn()
    {
        if (!LumoNetworkManager.Instance.RoomService.IsConnected) Dialogs.Toast(LumoFreedomShootMessage.PoorNetwork, 2);
        RoomStep.Next(this).Forget();
    }

    async Task AskToKeep()
    {
        if (!await Dialogs.Ask(LocaleKey.ProducePublishPanel_OnLoad_AddListener_ShowDialog2Buttons) || _processing) return;
        if (!SaveDraftData())
        {
            Say(LocaleKey.ProducePublishPanel_OnLoad_AddListener_ShowDialog2Buttons_Toast);
            return;
        }

        ReportMatch("save");
        MessageQueue.Instance.Run(async () =>
        {
            Say(LocaleKey.ProducePublishPanel_OnLoad_AddListener_ShowDialog2Buttons_RegisterMessage_LumoMessage);
            await Leave();
        });
    }

    bool Save() => NewWork.Save(_work!, _visible, messageInput.Text, StickerTexts).success;

    /// <summary>From now on the work stays, whatever happens to this panel.</summary>
    bool SaveDraftData()
    {
        NewWork.Want();
        if (!Save()) return false;
        (_keptCaption, _work!.visible) = (messageInput.Text, _visible);
        return true;
    }

    /// <summary>
    /// Who has written something and leaves finds it among the drafts, or here again. Who has only chosen who may see the
    /// work can still want another take.
    /// </summary>
    void KeepWords()
    {
        if (_processing || _published || _work == null) return;
        var isWritten = messageInput.Text != _keptCaption;
        if (!isWritten && _visible == _work.visible) return;
        (_work.inputContent, _work.visible) = (messageInput.Text, _visible);
        if (!isWritten) Save();
        else if (SaveDraftData())
            Say(LocaleKey.ProducePublishPanel_OnLoad_AddListener_ShowDialog2Buttons_RegisterMessage_LumoMessage);
    }

    void Publish()
    {
        if (_processing || _shouldExit || _work == null) return;
        if (_published)
        {
            // Leaving takes a moment, in which the button can still be pressed.
            Leave().Forget();
            return;
        }

        _processing = true;
        Panels.InputEnabled = false;
        ReportMatch("post");
        MessageQueue.Instance.Run(UpLoadData);
    }

    async Task UpLoadData()
    {
        PublishFailure? failure;
        try
        {
            SaveDraftData();
            _upload = new WorkUpload(_work!);
            failure = await Loop.Finish(_upload.Run(PublishToServer));
        }
        finally
        {
            _processing = false;
            Panels.InputEnabled = true;
        }

        if (failure == null) await Published();
        else if (failure.Title == null) Dialogs.Toast(failure.Text);
        else Dialogs.ShowDialogMessageBox(failure.Title, failure.Text, failure.Button!, null);
    }

    async Task Published()
    {
        _published = true;
        if (DraftDataManager.Instance.IsDraft(_work!.assetPath)) DraftDataManager.Instance.DeleteDraftPhoto(_work.assetPath);
        OwnPage.Stale = true;
        Say(LocaleKey.ProducePublishPanel_UpLoadData_Toast2);
        LumoAnalyticService.Instance.LogEvent(
            LumoAnalyticConsts.PRODUCE_PUBLISH_COUNT, "user_id", () => $"{DataManager.Instance.userInfo?.id}");
        await Leave();
    }

    /// <summary>The step has done its work. In the shared world the user is back where the picture was taken.</summary>
    async Task Leave()
    {
        if (!this) return;
        if (Rooms.InRoom && !Rooms.IsWorld)
        {
            await RoomStep.Next(this);
            return;
        }

        _shouldExit = true;
        await RoomStep.Last(this);
    }

    void ReportMatch(string how)
    {
        if (Rooms.IsMatch)
            LumoAnalyticService.Instance.LogEvent(LumoAnalyticConsts.MULTIPLE_GAME_FINISH, "onclick_fast4", () => how);
    }
}
