using Lumo.App.Tool;

namespace Lumo.App.UI;

/// <summary>A short list of lines that remove themselves. It shows the first ones that fit; the others wait.</summary>
public class LumoScrollView : Component
{
    public int maxEnableItemCount = 100;

    /// <summary>The parent of lines that are not shown.</summary>
    public Node itemPoolRoot;

    public Action<LumoScrollItem>? onItemRemove;

    readonly WebTextureLoader _textureLoad = new(8);
    readonly Dictionary<Type, Queue<LumoScrollItem>> _itemPool = [];
    List<LumoScrollItemDataBase> _itemDatas = [];

    /// <summary>The views of the first entries, in their order.</summary>
    readonly List<LumoScrollItem> _shown = [];

    ScrollArea Scroller => Get<ScrollArea>()!;

    public virtual void Init()
    {
    }

    /// <summary>A negative index puts the entry first, one beyond the end last.</summary>
    /// <typeparam name="T">The view that shows it.</typeparam>
    public virtual void InsertData<T>(int index, LumoScrollItemDataBase data) where T : LumoScrollItem
    {
        // An entry that can never be shown would hold up all behind it.
        TemplateOf(typeof(T));
        data.itemType = typeof(T);
        var position = ListTool.SimpleInsert(index, data, ref _itemDatas);
        Object.Active = true;
        if (position < _shown.Count) Show(position);
        UpdateScrollView();
    }

    public void RemoveItemWithData(LumoScrollItem item)
    {
        var position = _shown.IndexOf(item);
        if (position < 0) return;
        _itemDatas.RemoveAt(position);
        Hide(position);
        UpdateScrollView();
    }

    public void CleanData()
    {
        _itemDatas.Clear();
        UpdateScrollView();
    }

    public int GetItemIndex(LumoScrollItemDataBase data) => _itemDatas.IndexOf(data);

    /// <summary>An idle view of this type, else a new one.</summary>
    public LumoScrollItem GetItem(Type type) =>
        PoolOf(type).TryDequeue(out var idle) ? idle : Copy(TemplateOf(type), itemPoolRoot);

    /// <summary>Shows the entries that fit, and the one that crosses the lower edge.</summary>
    public void UpdateScrollView()
    {
        var (count, room) = (0, Scroller.Viewport.Area.Height);
        for (; count < Math.Min(_itemDatas.Count, maxEnableItemCount) && room >= 0; count++)
        {
            if (count == _shown.Count) Show(count);
            room -= _shown[count].GetItemHeight();
        }

        while (_shown.Count > count) Hide(_shown.Count - 1);
        if (_itemDatas.Count == 0) Object.Active = false;
    }

    protected override void OnCreated() => Init();

    protected override void OnDestroyed() => _textureLoad.CleanCache();

    static LumoScrollItem TemplateOf(Type type) => Assets.Load<LumoScrollItem>($"UIItems/{type.Name}").OrNull()
        ?? throw new InvalidOperationException($"There is no template UIItems/{type.Name}.");

    Queue<LumoScrollItem> PoolOf(Type type) => _itemPool.GetValueOrDefault(type) ?? (_itemPool[type] = []);

    void Show(int position)
    {
        var data = _itemDatas[position];
        var view = GetItem(data.itemType);
        _shown.Insert(position, view);
        view.Node.SetParent(Scroller.Content, keepWorld: false);
        (view.Node.SiblingIndex, view.Node.LocalScale) = (position, Vector3.One);
        view.SetData(data, _textureLoad, onItemRemove);
    }

    void Hide(int position)
    {
        var view = _shown[position];
        _shown.RemoveAt(position);
        view.Disable(immediate: true);
        view.Node.SetParent(itemPoolRoot, keepWorld: false);
        view.Node.LocalPosition = Vector3.Zero;
        PoolOf(view.GetType()).Enqueue(view);
    }
}
