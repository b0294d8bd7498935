/*
 * Pairs a picture with a name, and SetData replaces both at once.
 */
namespace Lumo.App.Panel;

/// <summary>One thing in a pack.</summary>
public class Booty : Component
{
    public RawImageControl icon;
    public Label text;

    public void SetData(Texture? texture, string displayName) => (icon.Texture, text.Text) = (texture, displayName);
}
