using Lumo.App.Panel;

namespace Lumo;

/// <summary>A list header that covers its list with a retry panel when a refresh fails.</summary>
public class InternetErrorRefresh : BasicVerticalRefreshStatus
{
    public RetryPanel? retryPanel;

    /// <summary>Counts failures, so that a retry can tell whether one came after it.</summary>
    int _failures;
    bool _retrying;

    /// <summary>A refresh that the user or the owner starts takes the cover away.</summary>
    public override void OnLoading()
    {
        base.OnLoading();
        if (!_retrying && retryPanel) retryPanel.Object.Active = false;
    }

    public override void OnLoadError()
    {
        base.OnLoadError();
        EngineLog.Info("刷新失败", this);
        _failures++;
        EndRetry();
        if (!retryPanel) return;
        retryPanel.Object.Active = true;
        retryPanel.Init(retry: () => Retry().Forget());
    }

    public override void OnLoadFinished()
    {
        EngineLog.Info("刷新成功", this);
        base.OnLoadFinished();
        EndRetry();
        if (retryPanel) retryPanel.Object.Active = false;
    }

    protected override void OnDestroyed() => EndRetry();

    async Task Retry()
    {
        if (InParents<UIScrollView>(inactive: true).OrNull() is not { } list)
        {
            EngineLog.Warn("There is no list to refresh.", this);
            return;
        }

        _retrying = true;
        UIDialogManager.Instance.ShowLoadingDialog();

        // The list is busy for as long as its header tells of the last failure.
        await Wait.Until(() => !Alive || !list.loading);
        if (!Alive) return;
        var failures = _failures;
        await list.WaitLoadLatestData();
        if (Alive && failures == _failures) OnLoadFinished();
    }

    void EndRetry()
    {
        if (_retrying) UIDialogManager.Instance.CloseLoadingDialog();
        _retrying = false;
    }
}
