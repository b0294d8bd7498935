namespace Lumo.App.CreatePanel;

/// <summary>A tab of a picker, as the server names it.</summary>
public class TabData
{
    public string primaryCategory = "", tab_icon = "";

    /// <summary>The title.</summary>
    public string secondaryCategory = "";

    /// <summary>The list that the tab shows.</summary>
    public string listName = "";

    public bool is_Active;
}
