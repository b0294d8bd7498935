using Lumo.App;
using Lumo.App.UI;

namespace Lumo;

/// <summary>Also remembers each post that comes to the middle as seen.</summary>
public class RecommendScrollViewController : PostScrollViewController
{
    public override void OnScrollCenterCellChanged(ListCell cell)
    {
        base.OnScrollCenterCellChanged(cell);
        if (cell is PostCellView post) TempDataManager.Instance.AddTempStreamId(post.GetStreamId());
    }
}
