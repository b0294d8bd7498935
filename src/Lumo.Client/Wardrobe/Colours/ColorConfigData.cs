namespace Lumo.App.Panel;

/// <summary>
/// The colours that were mixed last for one list of colours, newest first, and their shines. Texts of six digits come
/// from earlier versions and are opaque.
/// </summary>
public class ColorConfigData
{
    public string colorlist = "";
    public List<string>? customColor = [];
    public string? specularColorlist;
    public List<string>? specularCustomColor;
}
