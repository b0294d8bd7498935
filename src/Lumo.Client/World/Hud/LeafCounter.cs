using Lumo.App.Produce;
using Lumo.App.UI;

namespace Lumo.App;

/// <summary>How many leaves the user has gathered. Without any it is away.</summary>
public class LeafCounter : Component
{
    const float PopSeconds = 0.3f;

    public Label cloverCount;

    /// <summary>Something else stands in its place.</summary>
    public bool Hidden
    {
        get;
        set
        {
            field = value;
            Show(World.LeafCount);
        }
    }

    static WorldManager World => WorldManager.Instance;

    protected override void OnCreated()
    {
        World.onLeafCountChange += Change;
        Show(World.LeafCount);
    }

    protected override void OnDestroyed() => World.onLeafCountChange -= Change;

    void Change(uint before, uint now, int gathered)
    {
        Show(now);
        if (now <= before) return;
        Node.LocalScale = new Vector3(0.8f);
        Node.ScaleTo(Vector3.One, PopSeconds).With(Ease.OutBack);
    }

    void Show(uint count)
    {
        Object.Active = count > 0 && !Hidden;
        cloverCount.Text = UIDefaultResources.Instance.rateConfig.GetConfig(ExchangeRateConvert.ConvertType.Currency, count);
    }
}
