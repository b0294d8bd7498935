namespace Lumo;

/// <summary>One link of the about page.</summary>
public class UserAboutData
{
    public int id, type;
    public string title = "", link = "";
}
