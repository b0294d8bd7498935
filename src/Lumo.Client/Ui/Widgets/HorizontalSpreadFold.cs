namespace Lumo;

/// <summary>Folds and spreads the row of its object.</summary>
public class HorizontalSpreadFold : AutoSpreadFold
{
    RowGroup? _layoutGroup;

    public override void Fold() => GlideTo(foldSpace);

    public override void Spread() => GlideTo(spreadSpace);

    public override void UpdateSpace()
    {
        if (_layoutGroup != null) _layoutGroup.Spacing = currentSpace;
    }

    protected override void OnCreated() => _layoutGroup = Get<RowGroup>();

    void GlideTo(float space)
    {
        if (_layoutGroup != null) Glide(_layoutGroup.Spacing, space);
    }
}
