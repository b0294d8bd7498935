using Silk.NET.OpenGL;

namespace Lumo.Engine;

/// <summary>
/// What a camera draws on before the picture goes to its target: colours, depths and a spare picture for the ink pass.
/// </summary>
sealed class Sheet : Resident
{
    const int MostKept = 3;

    static readonly List<Sheet> Kept = [];

    (RenderTexture Colors, uint Depth, uint Framebuffer)? _still;
    int? _stillOf, _lastStill;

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

    /// <summary>
    /// Brings back the scenery of a picture, with its depths, if it is the one that was kept: that takes a fraction of
    /// drawing it again.
    /// </summary>
    public bool ShowStill(int stamp)
    {
        if (_stillOf != stamp || _still is not { } still) return false;
        CopyAll(still.Framebuffer, Framebuffer);
        return true;
    }

    /// <summary>
    /// Keeps the scenery that has just been drawn, once it is the same for the second time. So a camera that moves pays
    /// nothing.
    /// </summary>
    public void KeepStill(int stamp)
    {
        var stands = _lastStill == stamp;
        _lastStill = stamp;
        if (!stands) return;
        if (_still is not { } still)
        {
            var colors = new RenderTexture(Picture.Width, Picture.Height, Picture.Form);
            var (depth, framebuffer) = Gpu.MakeDepth(Picture.Width, Picture.Height, colors.GlName);
            _still = still = (colors, depth, framebuffer);
        }

        CopyAll(Framebuffer, still.Framebuffer);
        _stillOf = stamp;
    }

    protected override void Delete()
    {
        Kept.Remove(this);
        Display.Gl.DeleteFramebuffer(Framebuffer);
        Display.Gl.DeleteTexture(Depth);
        EngineObject.DestroyNow(Picture);
        EngineObject.DestroyNow(Spare);
        EngineObject.DestroyNow(Backdrop);
        if (_still is not { } still) return;
        Display.Gl.DeleteFramebuffer(still.Framebuffer);
        Display.Gl.DeleteTexture(still.Depth);
        EngineObject.DestroyNow(still.Colors);
    }

    void CopyAll(uint from, uint to)
    {
        var (gl, width, height) = (Display.Gl, Picture.Width, Picture.Height);
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, from);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, to);
        gl.BlitFramebuffer(0, 0, width, height, 0, 0, width, height,
            ClearBufferMask.ColorBufferBit | ClearBufferMask.DepthBufferBit, BlitFramebufferFilter.Nearest);
    }
}
