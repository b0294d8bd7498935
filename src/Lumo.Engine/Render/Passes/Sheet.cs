namespace Lumo.Engine;

/// <summary>
/// What a camera draws on before the picture goes to its target: colours, depths and a spare picture for the ink pass.
/// </summary>
sealed class Sheet : Resident
{
    const int MostKept = 3;

    static readonly List<Sheet> Kept = [];

    Sheet(int width, int height, TextureForm form)
    {
        (Picture, Spare) = (new RenderTexture(width, height, form), new RenderTexture(width, height, form));
        Backdrop = new RenderTexture(width, height, form);
        (Depth, Framebuffer) = Gpu.MakeDepth(width, height, Picture.GlName);
    }

    /// <summary>Its own framebuffer lacks the depths, so that a pass can read them.</summary>
    public RenderTexture Picture { get; }

    public RenderTexture Spare { get; }

    /// <summary>The canvases behind the scene: copying them takes a fraction of drawing them again.</summary>
    public RenderTexture Backdrop { get; }

    public (int Camera, int CanvasVersion, Color Ground)? BackdropOf { get; set; }

    public uint Depth { get; }

    /// <summary>Colours and depths.</summary>
    public uint Framebuffer { get; }

    public static Sheet Get(int width, int height, TextureForm form)
    {
        foreach (var kept in Kept)
        {
            if (kept.Picture.Width != width || kept.Picture.Height != height || kept.Picture.Form != form) continue;
            kept.Touch();
            return kept;
        }

        if (Kept.Count == MostKept) Kept[0].Free();
        Kept.Add(new Sheet(width, height, form));
        return Kept[^1];
    }

    protected override void Delete()
    {
        Kept.Remove(this);
        Display.Gl.DeleteFramebuffer(Framebuffer);
        Display.Gl.DeleteTexture(Depth);
        EngineObject.DestroyNow(Picture);
        EngineObject.DestroyNow(Spare);
        EngineObject.DestroyNow(Backdrop);
    }
}
