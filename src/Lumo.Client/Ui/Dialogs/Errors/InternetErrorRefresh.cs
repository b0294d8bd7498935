using Lumo.App.Panel;

namespace Lumo;

/// <summary>A list header that covers its list with a retry panel when a refresh fails.</summary>
public class InternetErrorRefresh : BasicVerticalRefreshStatus
{
    public RetryPanel? retryPanel;

    RetryCover? _cover;

    public override void OnLoading()
    {
        base.OnLoading();
        if (_cover == null && retryPanel) _cover = new(InParents<UIScrollView>(inactive: true)!, retryPanel);
    }

    public override void OnLoadError()
    {
        base.OnLoadError();
        EngineLog.Info("刷新失败", this);
    }

    public override void OnLoadFinished()
    {
        EngineLog.Info("刷新成功", this);
        base.OnLoadFinished();
    }
}
