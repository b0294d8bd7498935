namespace Lumo;

/// <summary>Queues the banners, newest first, and shows the first three as a stack at the top of the screen.</summary>
public partial class UINotificationManager : Singleton<UINotificationManager>
{
    const int Layers = 3;

    public readonly WebTextureLoader textureLoader = new(8);

    readonly Node? m_Root = SceneObject.Find("UINotificationRoot").OrNull()?.Node;
    readonly UINotificationGroup? m_Group;
    readonly Dictionary<UINotificationType, UINotificationBase> templates = [];
    readonly Dictionary<(UINotificationType Kind, int Layer), UINotificationBase> banners = [];
    readonly List<UINotificationData> m_Datas = [];
    bool refreshing, refreshAgain;

    public UINotificationManager()
    {
        if (m_Root && Load<UINotificationGroup>(nameof(UINotificationGroup)).OrNull() is { } template)
            m_Group = EngineObject.Copy(template, m_Root);
    }

    /// <summary>Newest first.</summary>
    public IReadOnlyList<UINotificationData> Queue => m_Datas;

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
        if (m_Group) m_Group.Remove(data);
        Withdrawn?.Invoke(data);
        m_Datas.Remove(data);
        Refresh();
    }

    /// <summary>At once and without their actions; a running download is cancelled.</summary>
    public void RemoveAllInvites()
    {
        m_Datas.RemoveAll(data => data.notiType is UINotificationType.TwoButton or UINotificationType.Download);
        Withdrawn?.Invoke(null);
        Refresh();
    }

    public void Refresh()
    {
        // Pausing completes exits, whose actions may change the queue and ask for a lay-out in the middle of this one.
        refreshAgain = true;
        if (refreshing || !m_Group) return;
        refreshing = true;
        try
        {
            while (refreshAgain) LayOut(m_Group);
        }
        finally
        {
            refreshing = false;
        }
    }

    /// <summary>Lets the record leave from whichever banner shows it by now.</summary>
    internal void Dismiss(UINotificationData data, bool ignoreCall)
    {
        if (banners.Values.FirstOrDefault(banner => banner.Record == data).OrNull() is { } shown)
            shown.PlayExitAnimation(ignoreCall);
        else m_Datas.Remove(data);
    }

    void Enqueue(UINotificationData? data, UINotificationType kind, params string[] templateNames)
    {
        if (data == null || !m_Group) return;
        if (!templates.ContainsKey(kind))
        {
            var template = templateNames.Select(Load<UINotificationBase>).FirstOrDefault(found => found);
            if (template == null)
            {
                EngineLog.Warn("Banner not found: " + templateNames[0]);
                return;
            }

            templates[kind] = template;
        }

        (data.notiType, data.isNew) = (kind, true);
        m_Datas.Remove(data);
        m_Datas.Insert(0, data);
        Refresh();
    }

    void LayOut(UINotificationGroup group)
    {
        foreach (var banner in banners.Values) banner.Pause();
        refreshAgain = false;
        if (m_Datas.Count >= Layers) group.AddBottomLayer(Prepare(2), m_Datas[2]);
        if (m_Datas.Count > 1) group.AddMiddleLayer(Prepare(1), m_Datas[1]);
        if (m_Datas.Count > 0) group.AddTopLayer(Prepare(0), m_Datas[0]);
    }

    UINotificationBase Prepare(int layer)
    {
        var data = m_Datas[layer];
        data.paused = layer > 0;
        if (!banners.TryGetValue((data.notiType, layer), out var banner))
            banners[(data.notiType, layer)] = banner = EngineObject.Copy(templates[data.notiType], m_Root);
        banner.onDisappear = OnNotificationDisappear;
        return banner;
    }

    void OnNotificationDisappear(UINotificationBase banner)
    {
        if (banner.Record != null) m_Datas.Remove(banner.Record);
        Refresh();
    }

    static T? Load<T>(string name) where T : Component =>
        Assets.Load<SceneObject>("UINotifications/" + name).OrNull()?.Get<T>();
}
