/*
 * Turns the loading states of a list into footer texts through the inherited Show.
 */
namespace Lumo.App.Panel;

/// <summary>The footer of an editor's list.</summary>
public class PinchLoadMoreStatus : BasicVerticalLoadMoreStatus
{
    public override void OnLoading() => Show(LocaleKey.PinchLoadMoreStatus_OnLoading_statusText_text, spinning: true);

    /// <summary>
    /// Only this state asks Show for a retry.
    /// </summary>
    public override void OnLoadError() => Show(LocaleKey.PinchLoadMoreStatus_OnLoadError_statusText_text, retry: true);

    public override void OnReachedBottom() => Show(LocaleKey.PinchLoadMoreStatus_OnReachedBottom_statusText_text);
}
