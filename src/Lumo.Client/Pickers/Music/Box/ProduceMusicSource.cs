namespace Lumo.App.CreatePanel;

/// <summary>The music of one category: first the ids of all pieces, then the pieces, in pages.</summary>
public class ProduceMusicSource : ItemListDataSource<ProduceAssetModel>
{
    const int PageSize = 10;

    public int cellHeight = 160;

    /// <summary>The files of this device, which no server knows.</summary>
    public bool isLocal;

    List<int> _ids = [];
    int _loaded;

    /// <summary>The server counts its categories from 0.</summary>
    public int DirNameType { get; set; }

    protected override async Task<List<ProduceAssetModel>?> RefreshDataAPICall()
    {
        if (isLocal) return (await OwnMusic.GetLocalMusicModel()).ConvertAll(piece => piece.ToAsset().ToModel());
        if (await HttpManager.Instance.GetMusicIdList(DirNameType) is not { Ok: true, data: { } ids }) return null;
        (_ids, _loaded) = (ids, 0);
        return await NextPage();
    }

    protected override Task<List<ProduceAssetModel>?> LoadMoreDataAPICall(int page, long lastId) => NextPage();

    protected override UIScrollViewData PrepareScrollViewData(ProduceAssetModel data) => new(data, cellHeight);

    async Task<List<ProduceAssetModel>?> NextPage()
    {
        var next = _ids.Skip(_loaded).Take(PageSize).ToList();
        if (next.Count == 0) return [];
        if (await HttpManager.Instance.GetMusicData(next) is not { Ok: true, data: { } pieces }) return null;
        _loaded += next.Count;
        return pieces;
    }
}
