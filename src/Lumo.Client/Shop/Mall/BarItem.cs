namespace Lumo.App;

/// <summary>A shortcut above the mall, often into one of its parts.</summary>
public class BarItem : Component
{
    public Button button;
    public Label text;

    /// <summary>The names of the part, of what is chosen in it first, and of all that is in it.</summary>
    public string levelTwoDisplay = "", levelTwo = "", levelThree = "";

    public List<string> levelThreeList = [];
}
