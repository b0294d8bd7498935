namespace Lumo.Content.Building;

/// <summary>Where a bundle goes. The numbers are the manifest's.</summary>
enum Location { Packaged, Host }

/// <summary>Items in load order; the last is the main asset and gives the bundle its name.</summary>
sealed record PlannedBundle(Origin Origin, Location Location, IReadOnlyList<BundleItem> Items)
{
    public string Name => Items[^1].Name;
}
