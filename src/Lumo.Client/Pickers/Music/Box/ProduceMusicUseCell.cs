namespace Lumo.App.CreatePanel;

/// <summary>A piece of music in a shoot with others: a tap takes it, and its button drops it again.</summary>
public class ProduceMusicUseCell : ProduceMusicCell
{
    public override void EndLoadAsset(bool successed)
    {
        base.EndLoadAsset(successed);
        if (successed) Box.useCallBack?.Invoke(this);
    }

    protected override void UseMusic() => Box.cancelCallBack?.Invoke();
}
