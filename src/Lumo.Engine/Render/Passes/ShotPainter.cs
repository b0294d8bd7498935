using Silk.NET.OpenGL;

namespace Lumo.Engine;

/// <summary>Draws a shot into its target: scenery, shadows, figures, sky, ink, transparent things, then smoothing and effects.</summary>
static unsafe class ShotPainter
{
    /// <summary>After so many a software driver is told to begin with their pixels.</summary>
    const int TrianglesAtOnce = 6000;

    static uint _frameBuffer;
    static ShaderProgram? _shadowPass, _inkPass;
    static Hull _inked;

    /// <summary>Over all passes since the start.</summary>
    public static long TrianglesDrawn { get; private set; }

    public static void Paint(Shot shot, RenderTexture target)
    {
        var camera = shot.Camera;
        if (shot.Draws.IsEmpty && !shot.Grade.Active)
        {
            if (camera.Clear != ClearKind.Nothing) Clear(target.Framebuffer, target, camera.ClearColor);
            Compositor.DrawCanvases(camera, behind: true, target);
        }
        else
        {
            var form = RenderQuality.Hdr && !RenderQuality.Limited ? TextureForm.HalfFloat : TextureForm.Color8;
            var sheet = Sheet.Get((int)shot.Frame.DepthScale.Z, (int)shot.Frame.DepthScale.W, form);
            var picture = sheet.Picture;
            Clear(sheet.Framebuffer, picture, camera.ClearColor);
            if (camera.Clear == ClearKind.Nothing)
            {
                Gpu.Copy(target.Framebuffer, target.Width, target.Height, picture.Framebuffer, picture.Width, picture.Height);
            }

            Compositor.DrawCanvases(camera, behind: true, picture);
            PaintScene(shot, sheet);
            shot.Grade.Finish(picture, target, smooth: shot.Samples == 1);
            Gpu.Leave();
        }

        Compositor.DrawCanvases(camera, behind: false, target);
        target.MarkChanged();
    }

    static void Clear(uint framebuffer, RenderTexture size, Color color)
    {
        Gpu.Target(framebuffer, size.Width, size.Height);
        Display.Gl.ClearColor(color.R * color.A, color.G * color.A, color.B * color.A, color.A);
        Display.Gl.Clear(ClearBufferMask.ColorBufferBit | ClearBufferMask.DepthBufferBit);
    }

    static void PaintScene(Shot shot, Sheet sheet)
    {
        if (_frameBuffer == 0) _frameBuffer = Display.Gl.GenBuffer();
        var map = shot.Casters.IsEmpty ? null : ShadowMap.Get();
        var toMap = map?.Fit(shot.CasterHull, ref shot.Frame) ?? default;
        Send(shot.Frame);
        _inked = Hull.Empty;

        // A software driver fills the pixels of one step while the triangles of the next are prepared.
        var draws = shot.Draws;
        PaintUpTo(Queue.Leaves, ref draws, shot, sheet);
        if (map != null) PaintShadowMap(shot, map, toMap);
        if (map != null) LayShadows(shot, sheet, map);
        PaintUpTo(Queue.OnFigures, ref draws, shot, sheet);
        PaintUpTo(Queue.Sky, ref draws, shot, sheet);
        if (!_inked.IsEmpty) LayInk(shot, sheet);
        PaintUpTo(Queue.Transparent, ref draws, shot, sheet);
    }

    static void Send(in FrameValues frame)
    {
        Display.Gl.BindBufferBase(BufferTargetARB.UniformBuffer, ShaderProgram.FrameBlock, _frameBuffer);
        Display.Gl.BufferData(BufferTargetARB.UniformBuffer, new ReadOnlySpan<FrameValues>(in frame), BufferUsageARB.StreamDraw);
    }

    static void PaintShadowMap(Shot shot, ShadowMap map, in Matrix4x4 toMap)
    {
        var gl = Display.Gl;
        var program = ShaderFile.Named("caster").Program(default);
        Send(shot.Frame with { ToClip = toMap });
        Gpu.Target(map.Framebuffer, map.Side, map.Side);
        gl.Clear(ClearBufferMask.DepthBufferBit);
        gl.UseProgram(program.Name);
        SetBlending(gl, Queue.Figures);
        var (poser, lens) = (Poser.Get(), new Poser.Lens(toMap, new Vector2(map.Side), false, false));
        foreach (var (piece, stance) in shot.Casters)
        {
            if (piece.Patch is { } patch)
            {
                poser.AddSeen(patch, shot.Matrices[(stance.Matrix + 1)..], stance.Places, default, lens);
                continue;
            }

            piece.Buffers!.Bind();
            DrawTriangles(program, shot.Matrices[stance.Matrix], piece.First, piece.Count, stance.Mirrored, false);
        }

        DrawTriangles(program, Matrix4x4.Identity, 0, poser.Send(), mirrored: false, twoSided: false);
        Send(shot.Frame);
    }

    static void PaintUpTo(Queue last, ref ReadOnlySpan<Draw> draws, Shot shot, Sheet sheet)
    {
        var count = 0;
        while (count < draws.Length && draws[count].Queue <= last) count++;
        if (count == 0) return;
        Gpu.Target(sheet.Framebuffer, sheet.Picture.Width, sheet.Picture.Height);
        Paint(draws[..count], shot);
        draws = draws[count..];
    }

    static void Paint(ReadOnlySpan<Draw> draws, Shot shot)
    {
        var gl = Display.Gl;
        var flushed = TrianglesDrawn;
        for (var i = 0; i < draws.Length; i++)
        {
            ref readonly var draw = ref draws[i];
            ref readonly var last = ref draws[Math.Max(i - 1, 0)];
            if (i == 0 || draw.Queue != last.Queue) SetBlending(gl, draw.Queue);
            var newProgram = i == 0 || draw.Program != last.Program;
            if (newProgram) gl.UseProgram(draw.Program.Name);
            if (newProgram || !ReferenceEquals(draw.Material, last.Material) || draw.Mark != last.Mark) draw.Material.Bind(draw.Program, draw.Mark);
            var hollow = (draw.Material.Traits & Traits.Hollow) != 0;
            if (hollow) gl.ColorMask(false, false, false, false);
            DrawPiece(draw, shot);
            if (hollow) gl.ColorMask(true, true, true, true);
            if (!Display.Software || TrianglesDrawn - flushed < TrianglesAtOnce) continue;
            gl.Flush();
            flushed = TrianglesDrawn;
        }

        gl.DepthMask(true);
    }

    static void DrawPiece(in Draw draw, Shot shot)
    {
        var (piece, stance, mirrored) = (draw.Piece, draw.Stance, draw.Stance.Mirrored != shot.Camera.MirrorFaces);
        ref readonly var toWorld = ref shot.Matrices[stance.Matrix];
        if (piece.Patch is not { } patch)
        {
            piece.Buffers!.Bind();
            if (draw.Mark < 1) _inked = _inked.With(stance.Hull.InPicture(shot.Frame.ToClip));
            DrawTriangles(draw.Program, toWorld, piece.First, piece.Count, mirrored, draw.TwoSided);
            return;
        }

        var poser = Poser.Get();
        var bones = shot.Matrices[(stance.Matrix + 1)..];
        var size = new Vector2(shot.Frame.DepthScale.Z, shot.Frame.DepthScale.W);
        var lens = new Poser.Lens(shot.Frame.ToClip, size, mirrored, draw.TwoSided);

        // Other shaders may still move the corners across the picture.
        if ((draw.Material.Traits & Traits.Figure) == 0) poser.Add(patch, bones, stance.Places, toWorld.Translation);
        else poser.AddSeen(patch, bones, stance.Places, toWorld.Translation, lens);
        if (draw.Mark < 1) _inked = _inked.With(poser.Covered);
        DrawTriangles(draw.Program, toWorld, 0, poser.Send(), mirrored, draw.TwoSided);
    }

    static void DrawTriangles(
        ShaderProgram program, in Matrix4x4 toWorld, int first, int count, bool mirrored, bool twoSided)
    {
        if (count == 0) return;
        var gl = Display.Gl;
        if (twoSided) gl.Disable(EnableCap.CullFace);
        else gl.Enable(EnableCap.CullFace);
        gl.FrontFace(mirrored ? FrontFaceDirection.Ccw : FrontFaceDirection.CW);
        program.Place(toWorld);
        var offset = (void*)(first * sizeof(int));
        gl.DrawElements(PrimitiveType.Triangles, (uint)count, DrawElementsType.UnsignedInt, offset);
        TrianglesDrawn += count / 3;
    }

    static void SetBlending(GL gl, Queue queue)
    {
        gl.Enable(EnableCap.DepthTest);
        gl.DepthFunc(DepthFunction.Lequal);
        gl.DepthMask(queue < Queue.Sky);
        if (queue is Queue.OnFigures or Queue.Clouds or Queue.Transparent) gl.Enable(EnableCap.Blend);
        else gl.Disable(EnableCap.Blend);

        // What lies on a figure fills its alpha up, which takes the ink off that place.
        var alphaBelow = queue == Queue.OnFigures ? BlendingFactor.One : BlendingFactor.OneMinusSrcAlpha;
        gl.BlendFuncSeparate(BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha, BlendingFactor.One, alphaBelow);
    }

    static void LayShadows(Shot shot, Sheet sheet, ShadowMap map)
    {
        var gl = Display.Gl;
        var picture = sheet.Picture;
        Gpu.BeginPass(_shadowPass ??= ShaderProgram.Pass("shadows", ["depth", "shadowMap"]), picture.Framebuffer, picture.Width, picture.Height);
        Gpu.Bind(0, sheet.Depth);
        Gpu.Bind(1, map.Texture);
        gl.Enable(EnableCap.Blend);
        gl.BlendFunc(BlendingFactor.Zero, BlendingFactor.SrcColor);
        KeepTo(Shaded(shot), picture);
        Gpu.DrawPass();
        gl.Disable(EnableCap.ScissorTest);
    }

    /// <summary>The part of the picture in which shadows can meet scenery.</summary>
    static Hull Shaded(Shot shot)
    {
        var scenery = Hull.Empty;
        foreach (var draw in shot.Draws)
        {
            if (draw.Queue > Queue.Leaves) break;
            scenery = scenery.With(draw.Stance.Hull);
        }

        var lit = scenery.Grown(0.1f).InPicture(shot.Frame.ToClip);
        var swept = ShadowMap.Swept(shot.CasterHull, shot.Frame.Sun).InPicture(shot.Frame.ToClip);
        return new Hull(Vector3.Clamp(swept.Min, lit.Min, lit.Max), Vector3.Clamp(swept.Max, lit.Min, lit.Max));
    }

    static void LayInk(Shot shot, Sheet sheet)
    {
        var (picture, spare) = (sheet.Picture, sheet.Spare);
        _inkPass ??= ShaderProgram.Pass("ink", ["picture", "depth"], Shot.MostInks);
        Gpu.BeginPass(_inkPass, spare.Framebuffer, spare.Width, spare.Height);
        Gpu.Bind(0, picture.GlName);
        Gpu.Bind(1, sheet.Depth);
        _inkPass.SetValues(shot.Inks);
        var (x, y, right, top) = KeepTo(_inked, picture);
        Gpu.DrawPass();
        var gl = Display.Gl;
        gl.Disable(EnableCap.ScissorTest);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, picture.Framebuffer);
        gl.BlitFramebuffer(x, y, right, top, x, y, right, top, ClearBufferMask.ColorBufferBit, BlitFramebufferFilter.Nearest);
    }

    /// <summary>A software driver runs every line of a shader on every pixel, so passes keep to the part that needs them.</summary>
    static (int X, int Y, int Right, int Top) KeepTo(Hull part, RenderTexture picture)
    {
        var size = new Vector2(picture.Width, picture.Height);
        var low = Vector2.Max((part.Min.AsVector2() + Vector2.One) / 2 * size - new Vector2(2), Vector2.Zero);
        var high = Vector2.Min((part.Max.AsVector2() + Vector2.One) / 2 * size + new Vector2(3), size);
        Display.Gl.Enable(EnableCap.ScissorTest);
        Display.Gl.Scissor((int)low.X, (int)low.Y, (uint)((int)high.X - (int)low.X), (uint)((int)high.Y - (int)low.Y));
        return ((int)low.X, (int)low.Y, (int)high.X, (int)high.Y);
    }
}
