namespace Lumo.App.Data;

public class CustomizeSuitDataManager : SharedRecordCache<CustomizeSuitDataManager, CustomizeSuitSingleInstanced>
{
    /// <summary>
    /// Merges into the outfit's record, which is made when it is new. None for an update without an id.
    /// </summary>
    public CustomizeSuitSingleInstanced? UpdateData(CustomizeSuitDataForUpdate? updateData)
    {
        if (updateData is not { id: >= 0 }) return null;
        var outfit = GetData(updateData.id) ?? (dict[updateData.id] = new());
        outfit.UpdateData(updateData);
        return outfit;
    }

    // Nothing in an outfit depends on who looks at it.
    protected override void ForgetViewer(CustomizeSuitSingleInstanced record)
    {
    }
}
