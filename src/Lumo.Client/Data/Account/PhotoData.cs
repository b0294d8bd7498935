namespace Lumo;

/// <summary>A photo of the stage. Its file and its texture belong to whoever asked for it.</summary>
public class PhotoData
{
    /// <summary>"200" taken, "1" refused because another is being taken, "-1" not yet taken.</summary>
    public string code = "-1";

    /// <summary>Empty when it was not saved.</summary>
    public string path = "";

    public Texture? texture = Texture.White;

    /// <summary>Of the file, in bytes.</summary>
    public long size;
}
