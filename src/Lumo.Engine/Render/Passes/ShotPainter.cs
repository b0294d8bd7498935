using Silk.NET.OpenGL;

namespace Lumo.Engine;

/// <summary>
/// Draws a shot into its target: scenery, shadows, figures, sky, ink, transparent things, then smoothing and effects.
/// </summary>
static unsafe class ShotPainter
{
    /// <summary>After so many a software driver is told to begin with their pixels.</summary>
    const int TrianglesAtOnce = 3000;

    static readonly Region Shaded = new(), Inked = new(), Painted = new();
    static uint _frameBuffer;
    static ShaderProgram? _shadowPass, _inkPass;

    /// <summary>The part of the last picture that its scene has touched.</summary>
    public static float PaintedShare => Painted.Share;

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
            var sheet = Sheet.Get((int)shot.Size.X, (int)shot.Size.Y, form);
            PaintScene(shot, sheet, target);
            shot.Grade.Finish(sheet.Picture, target, smooth: shot.Samples == 1, Painted);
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

    static void PaintScene(Shot shot, Sheet sheet, RenderTexture target)
    {
        var map = shot.Casters.IsEmpty ? null : ShadowMap.Get();
        var toMap = map?.Fit(shot.CasterHull, ref shot.Frame) ?? default;
        var poses = Poses.Get();
        try
        {
            if (map != null) AddCasters(poses, shot, new Poser.Lens(toMap, new Vector2(map.Side), false, false));
            AddDraws(poses, shot);
            poses.Start(shot);
            var kept = shot.KeepsStill && sheet.ShowStill(shot.StillStamp);
            if (!kept) PaintGround(shot, sheet, target);
            if (map != null) PaintShadowMap(shot, map, toMap);
            PaintDraws(shot, sheet, map, kept);
        }
        finally
        {
            poses.Finish();
        }
    }

    static void AddCasters(Poses poses, Shot shot, in Poser.Lens lens)
    {
        foreach (var (piece, stance) in shot.Casters)
        {
            if (piece.Patch is { } patch) poses.Add(patch, stance, origin: default, lens);
        }
    }

    static void AddDraws(Poses poses, Shot shot)
    {
        foreach (ref readonly var draw in shot.Draws)
        {
            if (draw.Piece.Patch is not { } patch) continue;
            var (material, origin) = (draw.Material, shot.Matrices[draw.Stance.Matrix].Translation);
            var lens = new Poser.Lens(shot.Frame.ToClip, shot.Size, Mirrored(draw, shot), draw.TwoSided, material.Pull);

            // Other shaders may still move the corners across the picture.
            if ((material.Traits & Traits.Figure) == 0) poses.Add(patch, draw.Stance, origin, lens: null);
            else poses.Add(patch, draw.Stance, origin, lens, HidingOf(material, shot));
        }
    }

    /// <summary>A graphics chip finds what is hidden faster by itself.</summary>
    static Hiding HidingOf(Material material, Shot shot) => !Display.Software || shot.Samples > 1 ? Hiding.None
        : (material.Traits & (Traits.Cut | Traits.Masked | Traits.Blend)) != 0 ? Hiding.Passive : Hiding.Mutual;

    static bool Mirrored(in Draw draw, Shot shot) => draw.Stance.Mirrored != shot.Camera.MirrorFaces;

    /// <summary>What lies behind the scene: a colour or the target as it is, and the canvases behind.</summary>
    static void PaintGround(Shot shot, Sheet sheet, RenderTexture target)
    {
        var (camera, picture) = (shot.Camera, sheet.Picture);
        if (shot.IsSingle || camera.Clear == ClearKind.Nothing || !Compositor.HasCanvases(camera, behind: true))
        {
            Clear(sheet.Framebuffer, picture, camera.ClearColor);
            if (camera.Clear == ClearKind.Nothing) Gpu.Copy(target, picture);
            Compositor.DrawCanvases(camera, behind: true, picture);
            return;
        }

        var backdrop = (camera.Id, shot.CanvasVersion, camera.ClearColor);
        if (sheet.BackdropOf != backdrop)
        {
            Clear(sheet.Backdrop.Framebuffer, picture, camera.ClearColor);
            Compositor.DrawCanvases(camera, behind: true, sheet.Backdrop);
            sheet.BackdropOf = backdrop;
        }

        Gpu.Copy(sheet.Backdrop, picture);
        Gpu.Target(sheet.Framebuffer, picture.Width, picture.Height);
        Display.Gl.Clear(ClearBufferMask.DepthBufferBit);
    }

    /// <param name="stillDone">The scenery that stands still is there already.</param>
    static void PaintDraws(Shot shot, Sheet sheet, ShadowMap? map, bool stillDone)
    {
        Send(shot.Frame);
        Inked.Clear(sheet.Picture);
        Painted.Clear(sheet.Picture);
        var draws = shot.Draws;
        if (stillDone)
        {
            for (; draws is [{ Queue: Queue.Still }, ..]; draws = draws[1..])
            {
                NoteCovered(draws[0], InPicture(draws[0], shot));
            }
        }
        else
        {
            PaintUpTo(Queue.Still, ref draws, shot, sheet);
            if (shot.KeepsStill) sheet.KeepStill(shot.StillStamp);
        }

        PaintUpTo(Queue.Leaves, ref draws, shot, sheet);
        if (map != null) LayShadows(shot, sheet, map);
        PaintUpTo(Queue.OnFigures, ref draws, shot, sheet);
        PaintUpTo(Queue.Sky, ref draws, shot, sheet);
        if (!Inked.IsEmpty) LayInk(shot, sheet);
        PaintUpTo(Queue.Transparent, ref draws, shot, sheet);
    }

    static void Send(in FrameValues frame)
    {
        if (_frameBuffer == 0) _frameBuffer = Display.Gl.GenBuffer();
        Display.Gl.BindBufferBase(BufferTargetARB.UniformBuffer, ShaderProgram.FrameBlock, _frameBuffer);
        Display.Gl.BufferData(
            BufferTargetARB.UniformBuffer, new ReadOnlySpan<FrameValues>(in frame), BufferUsageARB.StreamDraw);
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
        var patches = 0;
        foreach (var (piece, stance) in shot.Casters)
        {
            if (piece.Patch != null)
            {
                patches++;
                continue;
            }

            piece.Buffers!.Bind();
            DrawTriangles(program, shot.Matrices[stance.Matrix], piece.First, piece.Count, stance.Mirrored, false);
        }

        DrawTriangles(program, Matrix4x4.Identity, 0, Poses.Get().Send(patches), mirrored: false, twoSided: false);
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
        var (gl, flushed, last) = (Display.Gl, TrianglesDrawn, -1);
        for (var i = 0; i < draws.Length; i++)
        {
            ref readonly var draw = ref draws[i];
            var count = BindTriangles(draw, shot);

            // A fifth of a crowd's patches are hidden, and to set a material up takes longer than to draw a patch.
            if (count == 0) continue;
            if (last < 0 || draw.Queue != draws[last].Queue) SetBlending(gl, draw.Queue);
            var newProgram = last < 0 || draw.Program != draws[last].Program;
            if (newProgram) gl.UseProgram(draw.Program.Name);
            if (newProgram || !ReferenceEquals(draw.Material, draws[last].Material)
                || (draw.Mark, draw.Light) != (draws[last].Mark, draws[last].Light))
            {
                draw.Material.Bind(draw.Program, draw.Mark, draw.Light);
            }

            last = i;
            var hollow = (draw.Material.Traits & Traits.Hollow) != 0;
            if (hollow) gl.ColorMask(false, false, false, false);
            var toWorld = shot.Matrices[draw.Stance.Matrix];
            DrawTriangles(draw.Program, toWorld, draw.Piece.First, count, Mirrored(draw, shot), draw.TwoSided);
            if (hollow) gl.ColorMask(true, true, true, true);
            if (!Display.Software || TrianglesDrawn - flushed < TrianglesAtOnce) continue;
            DriverFences.Hold();
            flushed = TrianglesDrawn;
        }

        gl.DepthMask(true);
    }

    /// <summary>Answers the number of their indices.</summary>
    static int BindTriangles(in Draw draw, Shot shot)
    {
        if (draw.Piece.Buffers is { } buffers)
        {
            buffers.Bind();
            NoteCovered(draw, InPicture(draw, shot));
            return draw.Piece.Count;
        }

        var poses = Poses.Get();
        var count = poses.Send(patches: 1);
        NoteCovered(draw, poses.Covered);
        return count;
    }

    static Hull InPicture(in Draw draw, Shot shot) => draw.Queue is Queue.Sky or Queue.Clouds
        ? Hull.WholePicture : draw.Stance.Hull.InPicture(shot.Frame.ToClip);

    static void NoteCovered(in Draw draw, in Hull covered)
    {
        if (draw.Mark < 1) Inked.Add(covered);
        if ((draw.Material.Traits & Traits.Hollow) == 0) Painted.Add(covered);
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
        var picture = sheet.Picture;
        FindShaded(shot, picture);
        _shadowPass ??= ShaderProgram.Pass("shadows", ["depth", "shadowMap"]);
        Gpu.BeginPass(_shadowPass, picture.Framebuffer, picture.Width, picture.Height);

        // A software driver lets us wait for the depths; that time is better spent on the figures.
        if (Display.Software) Display.Gl.Flush();
        Crew.HelpOut();
        Gpu.Bind(0, sheet.Depth);
        Gpu.Bind(1, map.Texture);
        Display.Gl.Enable(EnableCap.Blend);
        Display.Gl.BlendFunc(BlendingFactor.Zero, BlendingFactor.SrcColor);
        Shaded.DrawPass();
    }

    /// <summary>The part of the picture in which shadows can meet scenery.</summary>
    static void FindShaded(Shot shot, RenderTexture picture)
    {
        var scenery = Hull.Empty;
        foreach (ref readonly var draw in shot.Draws)
        {
            if (draw.Queue > Queue.Leaves) break;
            scenery = scenery.With(draw.Stance.Hull);
        }

        Shaded.Clear(picture);
        var low = Math.Max(scenery.Min.Y, ShadowMap.Lowest(shot.CasterHull));
        foreach (var (_, stance) in shot.Casters)
        {
            var shadow = ShadowMap.Falling(stance.Hull, low, scenery.Max.Y, shot.Frame.Sun);
            if (shadow.IsEmpty) continue;
            var covered = shadow.InPicture(shot.Frame.ToClip);
            Shaded.Add(covered);
            Painted.Add(covered);
        }
    }

    static void LayInk(Shot shot, Sheet sheet)
    {
        var (picture, spare) = (sheet.Picture, sheet.Spare);
        _inkPass ??= ShaderProgram.Pass("ink", ["picture", "depth"], Shot.MostInks);
        Gpu.BeginPass(_inkPass, spare.Framebuffer, spare.Width, spare.Height);
        Gpu.Bind(0, picture.GlName);
        Gpu.Bind(1, sheet.Depth);
        _inkPass.SetValues(shot.Inks);
        Inked.DrawPass();
        Inked.Copy(spare, picture);
    }
}
