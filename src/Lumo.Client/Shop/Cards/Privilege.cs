using Lumo.App.Data;

namespace Lumo.App.Panel;

/// <summary>One advantage of the monthly card.</summary>
public class Privilege : Component
{
    public Label text;

    public void SetData(PrivilegeData data) => text.Text = data.description ?? "";
}
