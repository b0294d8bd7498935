namespace Lumo.Character;

// Stand-ins until the shape components and the per-frame adjustments exist; each goes when its member comes.
public partial class CharacterAssetController
{
    public bool nearDisable;

    bool HasShapes => Alive;

    CharacterCustomizeParameter[] BodySliders { get; } = [];

    CharacterCustomizeParameter[] HeadSliders { get; } = [];

    public void CalculateCollider(bool fromSave) => _ = (_characterController, fromSave);

    public void UpdateBodyTransform(bool wait) => _ = (Alive, wait);

    public void EnableAllCloth() => _ = Alive;

    void AddClothColliders(CharacterAssetInfoBase part) => _ = (Alive, part);

    static void ScaleUniformly(Node node) => _ = node;

    static Task<bool> LoadShapes(LoadJob job) => Task.FromResult(!job.Ended);

    void RefreshBodyShape() => _ = Alive;

    void DropShapes() => _ = Alive;
}
