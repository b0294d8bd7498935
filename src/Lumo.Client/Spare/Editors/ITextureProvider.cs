/*
 * Gives textures by name; null can mean still loading, so ask again.
 */
namespace Lumo.App.Panel;

public interface ITextureProvider
{
    Texture? GetTextureByName(string name);
}
