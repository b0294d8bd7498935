namespace Lumo.App.Panel;

public enum ExpenseTabType { diamond, bonus, moonCard }

/// <summary>Where the page opens.</summary>
public class ExpensePageData
{
    public ExpenseTabType expenseTabType;
}

/// <summary>Everything that is sold for money: diamonds, packs, and the monthly card.</summary>
public class ExpensePanel : BasePanel
{
    const float ToastSeconds = 3, SlideSeconds = 0.3f, EnterShare = 0.5f;

    public Button exitButton;
    public Toggle diamond, bonus, moonCard;
    public Label diamondName, bonusName, moonCardName;

    /// <summary>The list of each tab, made when it is first shown.</summary>
    public SceneObject diamondPrefab, bonusListPrefab, moonCardListPrefab;

    public RectNode listRoot;

    readonly Dictionary<ExpenseTabType, RectNode> _list_dic = [];
    ExpenseTabType? _current;
    bool _isAnimation, _canPop = true;

    public override void OnLoad(object? data)
    {
        exitButton.Clicked.Add(Close);
        InitTabContent().Forget();
        foreach (var (type, toggle) in Enum.GetValues<ExpenseTabType>().Zip([diamond, bonus, moonCard]))
        {
            toggle.Changed.Add(on =>
            {
                if (on) Show(type);
            });
        }

        var first = (data as ExpensePageData)?.expenseTabType ?? ExpenseTabType.diamond;
        if (first == ExpenseTabType.diamond) diamond.IsOn = true;
        if (first == ExpenseTabType.bonus) bonus.IsOn = true;
        if (first == ExpenseTabType.moonCard) moonCard.IsOn = true;
    }

    public override bool CanPopPanel() => _canPop;

    public void SetCanPopPanel(bool canPop) => _canPop = canPop;

    /// <summary>Each purchase changes what can still be bought: a card opens its packs, and packs run out.</summary>
    public void RefreshList()
    {
        if (_current is { } tab) Load(_list_dic[tab]);
    }

    /// <summary>The server's names for the tabs; without them those of the template stay.</summary>
    async Task InitTabContent()
    {
        var reply = await HttpManager.Instance.ProduceTabInfo();
        if (!this) return;
        if (!reply.Ok) Dialogs.Toast(reply.error, ToastSeconds);
        foreach (var tab in reply.data ?? [])
        {
            var caption = (ExpenseTabType)tab.type switch
            {
                ExpenseTabType.diamond => diamondName,
                ExpenseTabType.bonus => bonusName,
                ExpenseTabType.moonCard => moonCardName,
                _ => null,
            };
            if (caption) caption.Text = tab.name ?? "";
        }
    }

    /// <summary>The tab that is open stays while another one slides; its toggle goes back.</summary>
    void Show(ExpenseTabType type)
    {
        if (_isAnimation || type == _current) return;
        var list = ListOf(type);
        list.Object.Active = true;
        Load(list);
        if (_current is { } before) Slide(_list_dic[before], list, forward: type > before);
        _current = type;
    }

    RectNode ListOf(ExpenseTabType type)
    {
        if (_list_dic.TryGetValue(type, out var list)) return list;
        var template = type switch
        {
            ExpenseTabType.diamond => diamondPrefab,
            ExpenseTabType.bonus => bonusListPrefab,
            _ => moonCardListPrefab,
        };
        return _list_dic[type] = Copy(template, listRoot).Rect;
    }

    static void Load(RectNode list)
    {
        if (list.Get<DepositList>().OrNull() is { } diamonds)
        {
            diamonds.Init();
            return;
        }

        var entries = list.Get<UIScrollView>()!;
        if (entries.dataList.Count > 0) entries.RefreshDataSource();
        else entries.ReloadWhenFree();
    }

    void Slide(RectNode old, RectNode next, bool forward)
    {
        var width = (forward ? 1 : -1) * listRoot.Area.Width;
        _isAnimation = true;
        SetTabsUsable(false);
        old.MoveXTo(-width, SlideSeconds);
        next.AnchoredPosition = next.AnchoredPosition with { X = EnterShare * width };
        next.MoveXTo(0, SlideSeconds).OnDone(() =>
        {
            old.Object.Active = _isAnimation = false;
            old.AnchoredPosition = old.AnchoredPosition with { X = 0 };
            SetTabsUsable(true);
        });
    }

    /// <summary>A press during a slide would leave a toggle that says something else than the page shows.</summary>
    void SetTabsUsable(bool usable) => diamond.Interactable = bonus.Interactable = moonCard.Interactable = usable;
}
