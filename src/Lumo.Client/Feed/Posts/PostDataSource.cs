namespace Lumo.App.UI;

/// <summary>The base of all lists of posts. A subclass only asks for the pages.</summary>
public class PostDataSource : JsonListDataSource<PostData, PostFeedData>
{
    public RichLabel sizeText;
    public RectNode collapsedSizeText, baseCell;
    public PostEntranceType entranceType;

    protected UIScrollView List => Get<UIScrollView>()!;

    public virtual void RemovePost(UIScrollViewData row)
    {
        List.RemoveScrollViewData(row);
        List.RefreshInPlaceLoadIfEmpty();
    }

    protected override UIScrollViewData? PrepareScrollViewData(PostData data)
    {
        if (data.ToShared() is not { } post) return null;
        var (collapsed, expanded) = new PostSizes(sizeText, collapsedSizeText, baseCell).Of(post.word);
        PostFeedData row = new()
        {
            post = post,
            entranceType = entranceType,
            collapsedSize = collapsed,
            expandedSize = expanded,
        };
        return new(row, collapsed);
    }

    protected override void ProcessRefreshResultList(List<UIScrollViewData> entries)
    {
        // A list that ends with a row of another kind keeps its cursor.
        if (entries is [] or [.., { data: null or PostFeedData }]) ProcessLoadMoreResultList(entries);
    }

    protected override void ProcessLoadMoreResultList(List<UIScrollViewData> entries) =>
        lastId = entries is [.., { data: PostFeedData row }] ? row.post.id : -1;
}
