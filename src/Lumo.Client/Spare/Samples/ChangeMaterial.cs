namespace Lumo;

/// <summary>Chooses the material set of all <see cref="SwapTex"/> by the name of a toggle.</summary>
public class ChangeMaterial : Component
{
    public const string Classic = "TG_Classic";

    public SceneObject? m_ParentGO;
    public string scenesName = "";

    static ChangeMaterial() => Loop.OnReset(() => Chosen = Classic);

    public static string Chosen { get; set; } = Classic;

    public void getActiveTG()
    {
        var toggle = InChildren<ToggleGroup>()!.Toggles.LastOrDefault(toggle => toggle.IsOn);
        if (toggle) Chosen = toggle.Name;
    }
}
