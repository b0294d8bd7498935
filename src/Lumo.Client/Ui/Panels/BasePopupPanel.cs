namespace Lumo.App.Panel;

/// <summary>
/// A sheet or overlay above the current panel. It places and animates itself and reports to
/// <see cref="UIPopupPanelManager"/>.
/// </summary>
public abstract class BasePopupPanel : Component
{
    /// <summary>The name it was pushed under.</summary>
    public string panelType = "";

    public bool isPopping;
    public ProduceAssetPanelData _data = new();

    internal bool Closed { get; set; }

    public abstract void OnLoad(object? data);

    public abstract void OnBeforeEnter();

    public abstract void OnEnter();

    public abstract void OnBeforeExit();

    public abstract void OnExit();

    public abstract void OnUnload();

    public virtual void StartEnterAnimation()
    {
        Node.LocalPosition = Vector3.Zero;
        UIPopupPanelManager.Instance.OnEnterAnimationFinished(this);
    }

    public virtual void StartExitAnimation() => UIPopupPanelManager.Instance.OnExitAnimationFinished(this);

    public void InitializeComponent() => FieldBinder.Bind(this, nonPublic: true);
}
