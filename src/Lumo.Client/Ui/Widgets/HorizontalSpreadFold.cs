namespace Lumo;

/// <summary>Folds and spreads the row of its object.</summary>
public class HorizontalSpreadFold : AutoSpreadFold
{
    RowGroup? layoutGroup;

    public override void Fold() => GlideTo(foldSpace);

    public override void Spread() => GlideTo(spreadSpace);

    public override void UpdateSpace()
    {
        if (layoutGroup != null) layoutGroup.Spacing = currentSpace;
    }

    protected override void OnCreated() => layoutGroup = Get<RowGroup>();

    void GlideTo(float space)
    {
        if (layoutGroup != null) Glide(layoutGroup.Spacing, space);
    }
}
