using Lumo.App.Panel;
using static Lumo.UIScrollViewLoadDataResultState;

namespace Lumo;

/// <summary>Puts a retry panel over a list from a failed refresh until one succeeds.</summary>
sealed class RetryCover
{
    readonly UIScrollView _list;
    readonly RetryPanel _panel;
    bool _retrying;

    public RetryCover(UIScrollView list, RetryPanel panel)
    {
        (_list, _panel) = (list, panel);
        list.Refreshing += OnRefreshing;
        list.Refreshed += OnRefreshed;
    }

    /// <summary>A refresh that the user or the owner starts takes the cover away.</summary>
    void OnRefreshing()
    {
        if (!_retrying) Cover(false);
    }

    void OnRefreshed(UIScrollViewLoadDataResultState state)
    {
        if (state == Canceled && !_retrying) return;
        _retrying = false;
        Cover(state != Success);
        if (state != Success) _panel.Init(retry: () => Retry().Forget());
    }

    void Cover(bool covered) => _list.Covered = _panel.Object.Active = covered;

    async Task Retry()
    {
        _retrying = true;
        _list.ReloadWhenFree();

        // A list that is hidden meanwhile loads when it is shown again.
        await UIDialogManager.Instance.WhileLoading(
            Wait.Until(() => !_retrying || !_list || !_list.Object.ActiveInScene));
    }
}
