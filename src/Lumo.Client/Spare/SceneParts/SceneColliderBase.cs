namespace Lumo;

/// <summary>Notes in the log who taps and who enters a collider.</summary>
public class SceneColliderBase : Component, IPointerClick
{
    public bool canClick;

    public void OnPointerClick(PointerEvent e)
    {
        if (canClick) EngineLog.Info($"点击： {Object}");
    }

    protected override void OnTriggerEnter(Collider other) => EngineLog.Info("触发进入");

    protected override void OnTriggerExit(Collider other) => EngineLog.Info("触发离开");
}
