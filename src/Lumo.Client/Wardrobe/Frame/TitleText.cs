namespace Lumo.App.Panel;

/// <summary>A headline between cells.</summary>
public class TitleText : Component
{
    public RichLabel wordText;

    public void SetData(string word) => wordText.Text = word;
}
