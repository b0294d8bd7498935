namespace Lumo.App.Panel;

/// <summary>The entry that saves what the avatar wears.</summary>
public class CustomizeSuitAddCell : ListCell
{
    public Action? clickAction;

    protected override void OnCreated() => Get<Button>()!.Clicked.Add(() => clickAction?.Invoke());
}
