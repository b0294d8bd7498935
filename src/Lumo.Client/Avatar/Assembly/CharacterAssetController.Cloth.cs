namespace Lumo.Character;

public partial class CharacterAssetController
{
    /// <summary>
    /// At the end of the frame the part's cloth gets the body's colliders. It stays off until it is enabled.
    /// </summary>
    public void AddClothColliders(CharacterClothesAssetInfo part) => PrepareCloth(part.clothComponents).Forget();

    /// <inheritdoc cref="AddClothColliders(CharacterClothesAssetInfo)"/>
    public void AddClothColliders(CharacterHairAssetInfo part) => PrepareCloth(part.clothComponents).Forget();

    /// <summary>Wakes one cloth a frame, since starting one is costly.</summary>
    public void EnableAllCloth() => WakeCloth().Forget();

    public void DisableAllCloth() => clothSimulations.ForEach(cloth => cloth.OrNull()?.Enabled = false);

    public void ResetAllCloth() => clothSimulations.ForEach(cloth => cloth.OrNull()?.ToRest());

    async Task PrepareCloth(ClothSheet[] sheets)
    {
        await Wait.FrameEnd();
        foreach (var cloth in sheets.Where(cloth => cloth != null))
        {
            cloth.Init();
            clothColliders.ForEach(cloth.AddCollider);
            if (!clothSimulations.Contains(cloth)) clothSimulations.Add(cloth);
            cloth.Enabled = false;
        }
    }

    async Task WakeCloth()
    {
        await Wait.FrameEnd();
        for (var i = 0; i < clothSimulations.Count; i++)
        {
            clothSimulations[i].OrNull()?.Enabled = true;
            await Wait.FrameEnd();
        }
    }
}
