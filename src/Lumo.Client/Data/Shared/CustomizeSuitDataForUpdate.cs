namespace Lumo.App.Data;

/// <summary>Part of a saved outfit. -1 and an empty text mean "not given".</summary>
public class CustomizeSuitDataForUpdate
{
    public long id = -1;
    public string name = "";
    public int bodyType = -1;
    public string thumbnail = "", suitConfig = "";

    public static CustomizeSuitDataForUpdate From(CustomizeSuitData outfit) => new()
    {
        id = outfit.id,
        name = outfit.name ?? "",
        bodyType = outfit.bodyType,
        thumbnail = outfit.thumbnail ?? "",
        suitConfig = outfit.suitConfig ?? "",
    };
}
