namespace Lumo.App.CreatePanel;

/// <summary>A source that fills the list of any tab of its kind.</summary>
public interface ITabSource
{
    /// <summary>The server's name of the list.</summary>
    string ListName { set; }
}
