namespace Lumo;

/// <summary>Queues the banners, newest first, and shows the first three as a stack at the top of the screen.</summary>
public partial class UINotificationManager : Singleton<UINotificationManager>
{
    const int Layers = 3;

    public readonly WebTextureLoader textureLoader = new(8);

    readonly Node? _root = SceneObject.Find("UINotificationRoot").OrNull()?.Node;
    readonly UINotificationGroup? _group;
    readonly Dictionary<UINotificationType, UINotificationBase> _templates = [];
    readonly Dictionary<(UINotificationType Kind, int Layer), UINotificationBase> _banners = [];
    readonly List<UINotificationData> _datas = [];
    bool _refreshing, _refreshAgain;

    public UINotificationManager()
    {
        if (_root && Load<UINotificationGroup>(nameof(UINotificationGroup)).OrNull() is { } template)
            _group = EngineObject.Copy(template, _root);
    }

    /// <summary>Newest first.</summary>
    public IReadOnlyList<UINotificationData> Queue => _datas;

    /// <summary>A banner's record has been taken away by the program; none stands for all invitations.</summary>
    event Action<UINotificationData?>? Withdrawn;

    public void CreateNotification(UINotificationData? data) =>
        Enqueue(data, UINotificationType.Single, nameof(UINotificationSingle));

    public void CreateNotification2Button(UINotificationData? data) =>
        Enqueue(data, UINotificationType.TwoButton, nameof(UINotification2Button));

    /// <summary>The first two-button template that is loaded serves all later two-button banners.</summary>
    public void CreateFreedomShootNotification2Button(UINotificationData? data) =>
        Enqueue(data, UINotificationType.TwoButton, "FreedomShootUINotification2Button", nameof(UINotification2Button));

    /// <summary>Reserved: the kind has no banner.</summary>
    public void CreateNotificationButton()
    {
    }

    /// <summary>At once; a banner that is shown counts as ignored.</summary>
    public void RemoveNotification(UINotificationData data)
    {
        if (_group) _group.Remove(data);
        Withdrawn?.Invoke(data);
        _datas.Remove(data);
        Refresh();
    }

    /// <summary>At once and without their actions; a running download is cancelled.</summary>
    public void RemoveAllInvites()
    {
        _datas.RemoveAll(data => data.notiType is UINotificationType.TwoButton or UINotificationType.Download);
        Withdrawn?.Invoke(null);
        Refresh();
    }

    public void Refresh()
    {
        // Pausing completes exits, whose actions may change the queue and ask for a lay-out in the middle of this one.
        _refreshAgain = true;
        if (_refreshing || !_group) return;
        _refreshing = true;
        try
        {
            while (_refreshAgain) LayOut(_group);
        }
        finally
        {
            _refreshing = false;
        }
    }

    /// <summary>Lets the record leave from whichever banner shows it by now.</summary>
    internal void Dismiss(UINotificationData data, bool ignoreCall)
    {
        if (_banners.Values.FirstOrDefault(banner => banner.Record == data).OrNull() is { } shown)
            shown.PlayExitAnimation(ignoreCall);
        else _datas.Remove(data);
    }

    void Enqueue(UINotificationData? data, UINotificationType kind, params string[] templateNames)
    {
        if (data == null || !_group) return;
        if (!_templates.ContainsKey(kind))
        {
            var template = templateNames.Select(Load<UINotificationBase>).FirstOrDefault(found => found);
            if (template == null)
            {
                EngineLog.Warn("Banner not found: " + templateNames[0]);
                return;
            }

            _templates[kind] = template;
        }

        (data.notiType, data.isNew) = (kind, true);
        _datas.Remove(data);
        _datas.Insert(0, data);
        Refresh();
    }

    void LayOut(UINotificationGroup group)
    {
        foreach (var banner in _banners.Values) banner.Pause();
        _refreshAgain = false;
        if (_datas.Count >= Layers) group.AddBottomLayer(Prepare(2), _datas[2]);
        if (_datas.Count > 1) group.AddMiddleLayer(Prepare(1), _datas[1]);
        if (_datas.Count > 0) group.AddTopLayer(Prepare(0), _datas[0]);
    }

    UINotificationBase Prepare(int layer)
    {
        var data = _datas[layer];
        data.paused = layer > 0;
        if (!_banners.TryGetValue((data.notiType, layer), out var banner))
            _banners[(data.notiType, layer)] = banner = EngineObject.Copy(_templates[data.notiType], _root);
        banner.onDisappear = OnNotificationDisappear;
        return banner;
    }

    void OnNotificationDisappear(UINotificationBase banner)
    {
        if (banner.Record != null) _datas.Remove(banner.Record);
        Refresh();
    }

    static T? Load<T>(string name) where T : Component =>
        Assets.Load<SceneObject>("UINotifications/" + name).OrNull()?.Get<T>();
}
