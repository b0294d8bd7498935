namespace Lumo;

/// <summary>The stack of up to three banners. The lower ones follow the movement of the top one.</summary>
public class UINotificationGroup : Component
{
    public RectNode group;

    readonly UINotificationBase?[] _layers = new UINotificationBase?[3];

    public void AddTopLayer(UINotificationBase banner, UINotificationData data)
    {
        banner.onScrolling = OnScrolling;
        AddLayer(0, banner, data);
    }

    public void AddMiddleLayer(UINotificationBase banner, UINotificationData data) => AddLayer(1, banner, data);

    public void AddBottomLayer(UINotificationBase banner, UINotificationData data) => AddLayer(2, banner, data);

    /// <summary>At 0 every banner rests at its level, at 1 it looks like the level above.</summary>
    public void OnScrolling(float progress)
    {
        foreach (var banner in _layers) banner.OrNull()?.UpdateLevelData(progress);
    }

    public void Remove(UINotificationData data) => RemoveFirst(record => record == data);

    public void RemoveType(UINotificationType type) => RemoveFirst(record => record.notiType == type);

    void RemoveFirst(Predicate<UINotificationData> matches) =>
        Array.Find(_layers, banner => banner && banner.Record != null && matches(banner.Record))
            .OrNull()?.PlayExitAnimation(true);

    void AddLayer(int layer, UINotificationBase banner, UINotificationData data)
    {
        _layers[layer] = banner;
        banner.SetLevel(layer + 1);
        banner.Node.SetParent(group, keepWorld: false);
        banner.Object.Active = true;
        banner.Node.MoveLast();
        banner.Init(data);
    }
}
