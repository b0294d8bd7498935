using Lumo.App.Topic;
using Lumo.NativeServices;

namespace Lumo.App.Panel;

/// <summary>A page with a search field. What is found covers it, until the user leaves or changes the text.</summary>
public abstract class SearchPage : BasePanel
{
    const float SettlingSeconds = 0.5f;

    public Button btnExit, btnClearInput, btnSearch;
    public TextInput ipfSearch;

    /// <summary>Over the rest of the page while there is a text.</summary>
    public SceneObject listMask;

    bool _first = true;

    protected abstract SearchForAddFriendPanel Results { get; }

    public override void OnLoad(object? data)
    {
        btnExit.Clicked.Add(Close);
        btnSearch.Clicked.Add(Search);
        ipfSearch.Submitted.Add(_ => Search());
        ipfSearch.Changed.Add(OnTextChanged);
        btnClearInput.Clicked.Add(() => GoOnWith(""));
        Results.btnExit.Clicked.Add(Leave);
        Results.btnContinueInput.Clicked.Add(async () =>
        {
            await Leave();
            if (this) GoOnWith(Results.searchTitle);
        });
    }

    public override void OnEnter()
    {
        if (_first) AwaitIpfSelect().Forget();
        _first = false;
    }

    /// <summary>The back key leads from the results to the field.</summary>
    public override bool CanPopPanel()
    {
        if (!Results.Object.Active) return true;
        Leave().Forget();
        return false;
    }

    protected virtual void OnTextChanged(string text) => listMask.Active = btnClearInput.Object.Active = text != "";

    protected virtual void Push2OverPanel(string text)
    {
        if (LocalDataTools.Instance.HaveEmoji(text))
        {
            GoOnWith(text);
            Say("SearchPanel/Template/noEmoji");
            return;
        }

        ipfSearch.Deactivate();
        LocalDataTools.Instance.SaveLocalSearchs(text);
        Results.Open(text);
    }

    void Search()
    {
        var text = ipfSearch.Text;
        if (string.IsNullOrWhiteSpace(text))
        {
            GoOnWith("");
            Say($"{GetType().Name}/OnLoad/AddListener/Toast");
            return;
        }

        var analytics = LumoAnalyticService.Instance;
        analytics.LogEvent(LumoAnalyticConsts.FEED_SEARCH_CONTEXT, "text", () => text);
        analytics.LogEvent(LumoAnalyticConsts.FEED_SEARCH_COUNT, "time_period", () => $"{DateTime.Now.Hour}");
        Push2OverPanel(text);
    }

    /// <summary>As soon as no answer is still to come.</summary>
    async Task Leave()
    {
        await Wait.Until(() => !this || !Results.IsWaiting);
        if (!this) return;
        Results.Object.Active = false;
        ipfSearch.Text = "";
    }

    void GoOnWith(string text)
    {
        ipfSearch.Text = text;
        ipfSearch.Activate();
    }

    async Task AwaitIpfSelect()
    {
        await Wait.Seconds(SettlingSeconds);
        if (Running && !Results.Object.Active) ipfSearch.Activate();
    }
}
