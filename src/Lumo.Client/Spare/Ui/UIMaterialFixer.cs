namespace Lumo;

/// <summary>Gives one material to every graphic below it.</summary>
public class UIMaterialFixer : Component
{
    public Material? material;

    public void FixMaterials()
    {
        foreach (var graphic in FieldBinder.All<Graphic>(this)) graphic.Material = material;
    }
}
