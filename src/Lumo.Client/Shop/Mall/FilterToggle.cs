namespace Lumo.App;

/// <summary>Leaves only what one of the bodies can wear.</summary>
public class FilterToggle : Component
{
    public Toggle toggle;

    /// <summary>-1 for everybody, 1 female, 2 male.</summary>
    public int genderIdentifier;

    protected override void OnStarted() =>
        toggle.TurnedOn.Add(() => InParents<ShopPanel>()!.ChooseGender(genderIdentifier));
}
