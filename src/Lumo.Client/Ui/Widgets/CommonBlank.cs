namespace Lumo;

/// <summary>A cover over a list while it refreshes. It takes over the list's three refresh callbacks.</summary>
public class CommonBlank : Component
{
    public UIScrollView scrollView;

    Action? _success_event, _fail_event, _beforeRefresh_event;

    public void Init(Action? success = null, Action? fail = null, Action? beforeRefresh = null)
    {
        (_success_event, _fail_event, _beforeRefresh_event) = (success, fail, beforeRefresh);
        RegisterRefreshEndEvent();
    }

    public void RegisterRefreshEndEvent()
    {
        if (scrollView == null) return;
        scrollView.onErrorRefresh = OnErrorRefreshEvent;
        scrollView.onAfterRefresh = onAfterRefreshEvent;
        scrollView.onBeforeRefresh = OnBeforeRefreshEvent;

        // An empty answer has a callback of its own, which the list's controller may set later than this.
        scrollView.Refreshed -= Uncover;
        scrollView.Refreshed += Uncover;
    }

    public virtual void onAfterRefreshEvent()
    {
        Object.Active = false;
        _success_event?.Invoke();
    }

    public virtual void OnErrorRefreshEvent()
    {
        Object.Active = false;
        _fail_event?.Invoke();
    }

    public virtual void OnBeforeRefreshEvent()
    {
        Object.Active = true;
        _beforeRefresh_event?.Invoke();
    }

    protected override void OnCreated() => RegisterRefreshEndEvent();

    void Uncover(UIScrollViewLoadDataResultState state) => Object.Active = false;
}
