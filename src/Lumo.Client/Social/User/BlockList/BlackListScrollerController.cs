namespace Lumo;

public class BlackListScrollerController : UIScrollViewControllerBase
{
    public SceneObject emptyInfo;
    public UserBlackListCell cellPrefab;

    readonly WebTextureLoader textureLoader = new(16);
    UIScrollView uIScrollView;

    public override void Init(UIScrollView scrollView)
    {
        uIScrollView = scrollView;
        scrollView.onRefreshedAndEmptyData = () => emptyInfo.Active = true;
        scrollView.onAfterRefresh = () => emptyInfo.Active = false;
    }

    public override ListCell? GetCellForData(object? data) => data is BlackListCellData ? cellPrefab : null;

    public override void SetDataForCell(ListCell cell, UIScrollViewData data) =>
        ((UserBlackListCell)cell).SetData(data, textureLoader, uIScrollView);

    protected override void OnDestroyed() => textureLoader.CleanCache();
}
