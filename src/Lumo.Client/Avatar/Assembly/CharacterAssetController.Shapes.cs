namespace Lumo.Character;

public partial class CharacterAssetController
{
    /// <summary>Every load makes a new one.</summary>
    public CharacterBodyCustomize? bodyCustomize { get; private set; }

    /// <summary>Every load makes a new one.</summary>
    public CharacterHeadCustomize? headCustomize { get; private set; }

    bool HasShapes => bodyCustomize != null && headCustomize != null;

    CharacterCustomizeParameter[] BodySliders => bodyCustomize.OrNull()?.parameters ?? [];

    CharacterCustomizeParameter[] HeadSliders => headCustomize.OrNull()?.parameters ?? [];

    static void ScaleUniformly(Node node)
    {
        if (node.Get<UniformScale>() == null) node.Add<UniformScale>();
    }

    /// <summary>Without its tables an avatar is shown unshaped rather than never.</summary>
    async Task<bool> LoadShapes(LoadJob job)
    {
        // The body's box sizes the capsule, so it must grow and shrink with the figure.
        if (BoneNamed("Node_Height").OrNull() is { } height) bodyAssetInfo!.bodyMeshRender.OrNull()?.RootBone = height;

        bodyCustomize = Get<CharacterBodyCustomize>().OrNull() ?? Add<CharacterBodyCustomize>();
        await bodyCustomize.LoadParameterFromConfig(job.Config);
        if (job.Ended) return false;

        var head = headCustomize = Get<CharacterHeadCustomize>().OrNull() ?? Add<CharacterHeadCustomize>();
        head.LoadParameterFromConfig(job.Config);
        while (!job.Ended && head.IsSettingUp) await Wait.FrameEnd();
        return !job.Ended;
    }

    void RefreshBodyShape() => bodyCustomize.OrNull()?.Refresh();

    void DropShapes()
    {
        DestroyNow(bodyCustomize);
        DestroyNow(headCustomize);
        (bodyCustomize, headCustomize, _hiddenByCamera) = (null, null, false);
    }
}
