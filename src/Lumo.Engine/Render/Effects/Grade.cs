namespace Lumo.Engine;

/// <summary>The effects of all volumes folded into one set of values, and the pass that applies them.</summary>
record struct Grade()
{
    /// <summary>Eight bits hold nothing above 1, so there the brightest colours glow instead.</summary>
    const float HighestThresholdInBytes = 0.82f;

    static readonly ShaderProgram?[] Finishes = new ShaderProgram?[32];
    static readonly List<PostVolume> Volumes = [];
    static readonly Comparison<PostVolume> ByOrder = (a, b) => (a.Order, a.Id).CompareTo((b.Order, b.Id));
    static ShaderProgram? _bloom;

    public Vector3 Tint = Vector3.One;
    public float Contrast = 1, Saturation = 1, Vignette, BloomStrength, BloomThreshold, TableShare;
    public Texture? Table;

    public readonly bool Active => Adjusts || Glows || LooksUp;

    readonly bool Adjusts => Tint != Vector3.One || Contrast != 1 || Saturation != 1 || Vignette != 0;

    readonly bool Glows => BloomStrength > 0;

    readonly bool LooksUp => Table && TableShare > 0;

    /// <summary>Adjustments multiply, bloom and vignette add up, of several lookups the last one holds.</summary>
    public static Grade For(Camera camera)
    {
        foreach (var volume in PostVolume.All)
        {
            if (volume.Profile && volume.Weight > 0 && camera.Draws(volume)) Volumes.Add(volume);
        }

        Volumes.Sort(ByOrder);
        var grade = new Grade();
        foreach (var volume in Volumes)
        {
            var effects = volume.Profile!.Effects;
            for (var i = 0; i < effects.Count; i++)
            {
                if (effects[i].Active) grade.Add(effects[i], Maths.Clamp01(volume.Weight));
            }
        }

        Volumes.Clear();
        return grade;
    }

    /// <param name="smooth">Smooths edges too; the values of the frame must be bound.</param>
    /// <param name="painted">Where the scene has touched the picture; elsewhere are no edges to smooth.</param>
    public readonly void Finish(RenderTexture picture, RenderTexture target, bool smooth, Region? painted = null)
    {
        var glow = Glows ? Blur(picture) : null;
        var sameSize = smooth && picture.Width == target.Width && picture.Height == target.Height;
        var variant = (smooth ? 1 : 0) | (Adjusts ? 2 : 0) | (Glows ? 4 : 0) | (LooksUp ? 8 : 0) | (sameSize ? 16 : 0);
        var program = Finishes[variant] ??= Compile(variant);
        if (!sameSize || Active || painted is { IsWhole: true }) painted = null;
        if (painted != null) Gpu.Copy(picture, target);
        Gpu.BeginPass(program, target.Framebuffer, target.Width, target.Height);
        Gpu.Bind(0, picture.GlName);
        Gpu.Bind(1, glow);
        Gpu.Bind(2, Table);
        program.SetValues(
            [new(Tint, Contrast), new(Saturation, Vignette, BloomStrength, TableShare), new(Table ? Table.Height : 0)]);
        if (painted != null) painted.DrawPass();
        else Gpu.DrawPass();
        glow.OrNull()?.Release();
        target.MarkChanged();
    }

    void Add(PostEffect effect, float weight)
    {
        switch (effect)
        {
            case ColorAdjust adjust:
                Tint *= Vector3.Lerp(Vector3.One, adjust.Tint.ToVector().AsVector3() * adjust.Brightness, weight);
                Contrast *= float.Lerp(1, adjust.Contrast, weight);
                Saturation *= float.Lerp(1, adjust.Saturation, weight);
                break;
            case Vignette vignette:
                Vignette = Math.Min(Vignette + vignette.Strength * weight, 1);
                break;
            case Bloom bloom:
                (BloomStrength, BloomThreshold) = (BloomStrength + bloom.Strength * weight, bloom.Threshold);
                break;
            case ColorLookup lookup when lookup.Texture:
                (Table, TableShare) = (lookup.Texture, Maths.Clamp01(lookup.Contribution) * weight);
                break;
        }
    }

    static ShaderProgram Compile(int variant)
    {
        string[] macros = ["SMOOTH", "GRADE", "BLOOM", "TABLE", "SAME_SIZE"];
        return ShaderProgram.Pass(
            "finish", ["picture", "glow", "table"], 3, [.. macros.Where((_, bit) => (variant >> bit & 1) != 0)]);
    }

    /// <summary>
    /// The result has the same size for every picture of one shape, so that a photo glows as the screen did.
    /// </summary>
    readonly RenderTexture Blur(RenderTexture picture)
    {
        const int Width = 135;
        var height = Math.Max(1, Width * picture.Height / picture.Width);
        var (across, both) = (RenderTexture.Temporary(Width, height, TextureForm.Color8),
            RenderTexture.Temporary(Width, height, TextureForm.Color8));
        var threshold = picture.Form == TextureForm.Color8
            ? Math.Min(BloomThreshold, HighestThresholdInBytes) : BloomThreshold;
        Pass(picture, across, new Vector4(1.2f / Width, 0, threshold, 0));
        Pass(across, both, new Vector4(0, 1.2f / height, 0, 0));
        across.Release();
        return both;

        static void Pass(RenderTexture from, RenderTexture to, Vector4 values)
        {
            Gpu.BeginPass(_bloom ??= ShaderProgram.Pass("bloom", ["picture"]), to.Framebuffer, to.Width, to.Height);
            Gpu.Bind(0, from.GlName);
            _bloom.SetValues([values]);
            Gpu.DrawPass();
        }
    }
}
