using Lumo.App.Data;

namespace Lumo;

/// <summary>One person in the server's block list.</summary>
public class BlackListUserData : ListedUserData
{
    /// <summary>The id of the block itself: the cursor of the list.</summary>
    public int blockId;

    public override UserDataForUpdate ToUpdate()
    {
        var update = base.ToUpdate();
        update.inBlockList = true;
        return update;
    }
}
