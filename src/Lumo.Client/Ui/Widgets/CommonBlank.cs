namespace Lumo;

/// <summary>A cover over a list while it refreshes. It takes over the list's three refresh callbacks.</summary>
public class CommonBlank : Component
{
    public UIScrollView scrollView;

    Action? success_event, fail_event, beforeRefresh_event;

    public void Init(Action? success = null, Action? fail = null, Action? beforeRefresh = null)
    {
        (success_event, fail_event, beforeRefresh_event) = (success, fail, beforeRefresh);
        RegisterRefreshEndEvent();
    }

    public void RegisterRefreshEndEvent()
    {
        if (scrollView == null) return;
        scrollView.onErrorRefresh = OnErrorRefreshEvent;
        scrollView.onAfterRefresh = onAfterRefreshEvent;
        scrollView.onBeforeRefresh = OnBeforeRefreshEvent;

        // An empty answer is reported apart, and must not leave the cover up.
        scrollView.onRefreshedAndEmptyData -= Uncover;
        scrollView.onRefreshedAndEmptyData += Uncover;
    }

    public virtual void onAfterRefreshEvent()
    {
        Uncover();
        success_event?.Invoke();
    }

    public virtual void OnErrorRefreshEvent()
    {
        Uncover();
        fail_event?.Invoke();
    }

    public virtual void OnBeforeRefreshEvent()
    {
        Object.Active = true;
        beforeRefresh_event?.Invoke();
    }

    protected override void OnCreated() => RegisterRefreshEndEvent();

    void Uncover() => Object.Active = false;
}
