namespace Lumo.App.UI;

/// <summary>One entry of a <see cref="LumoScrollView"/>.</summary>
public class LumoScrollItemDataBase
{
    public Texture? thumbnail;

    /// <summary>The address of its icon.</summary>
    public string? iconPath;

    /// <summary>Rich text.</summary>
    public string content = "";

    /// <summary>The view that shows it; set when it is inserted.</summary>
    public Type itemType;
}
