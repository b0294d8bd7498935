namespace Lumo.App.CreatePanel;

/// <summary>One thing to shoot with. Whoever owns the list applies it, and says when that begins and ends.</summary>
public abstract class ProduceBaseCell : Component, IPointerClick
{
    public ProduceSettingData? cellData { get; protected set; }

    /// <summary>Gets the cell when it is tapped.</summary>
    public Action<ProduceBaseCell>? callback { get; set; }

    public void OnPointerClick(PointerEvent e) => OnClick();

    public virtual void OnClick() => callback?.Invoke(this);

    public abstract void SetSelected(bool selected);

    public abstract void StartLoadAsset();

    public virtual void EndLoadAsset(bool successed) => SetSelected(successed);
}
