using Lumo.App.Panel;

namespace Lumo.Unbuilt;

/// <summary>Publishing a work, and the lists of posts.</summary>
static class Publishing
{
    /// <summary>For the controller of this list, which shows the empty state when its source has nothing.</summary>
    public static void ShowEmpty(UIScrollView list)
    {
        foreach (var node in FieldBinder.All<Node>(list))
        {
            if (node.Name is "emptyInfo" or "emptyPanel") node.Object.Active = true;
        }
    }
}
