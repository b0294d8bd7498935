namespace Lumo.App.Panel;

/// <summary>
/// A sheet or overlay above the current panel. It places and animates itself and reports to
/// <see cref="UIPopupPanelManager"/>.
/// </summary>
public abstract class BasePopupPanel : ScreenBase
{
    /// <summary>The name it was pushed under.</summary>
    public string panelType = "";

    public bool isPopping;
    public ProduceAssetPanelData _data = new();

    internal bool Closed { get; set; }

    /// <summary>The panel over which it was opened, and with which it goes.</summary>
    internal BasePanel? Below { get; set; }

    /// <summary>For the buttons that only close it, also from a template: On.Clicked="Close".</summary>
    public virtual void Close() => Popups.PopPanel(panelType);

    /// <summary>The back key, while nothing lies above.</summary>
    public virtual void OnEscapeUsed() => Close();

    /// <summary>The panel below leaves. What it holds open has closed before, or goes the same way.</summary>
    public virtual void MandatoryExit() => Popups.PopPanel(panelType);

    public abstract void OnLoad(object? data);

    public virtual void OnBeforeEnter()
    {
    }

    public virtual void OnEnter()
    {
    }

    public virtual void OnBeforeExit()
    {
    }

    public virtual void OnExit()
    {
    }

    public virtual void OnUnload()
    {
    }

    public virtual void StartEnterAnimation()
    {
        Node.LocalPosition = Vector3.Zero;
        Popups.OnEnterAnimationFinished(this);
    }

    public virtual void StartExitAnimation() => Popups.OnExitAnimationFinished(this);

    public void InitializeComponent()
    {
        foreach (var layout in FieldBinder.All<FrontLayout>(this)) layout.Apply();
        FieldBinder.Bind(this, nonPublic: true);
    }
}
