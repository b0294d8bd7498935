namespace Lumo.App.UI;

/// <summary>
/// Holds the pictures of the posts around the middle of the list, so that they are there before their cells are.
/// </summary>
sealed class PicturesAhead(WebTextureLoader pictures)
{
    const int Behind = 2, Ahead = 4;

    readonly PictureRequest[] _requests =
        [.. Enumerable.Range(0, Behind + 1 + Ahead).Select(_ => new PictureRequest(_ => { }))];

    public void Around(List<UIScrollViewData> rows, int middle)
    {
        for (var row = Math.Max(middle - Behind, 0); row <= middle + Ahead; row++)
        {
            // Each row keeps its place while it is near.
            var request = _requests[row % _requests.Length];
            var post = row < rows.Count ? (rows[row].data as PostFeedData)?.post : null;
            var url = PostMedia.CoverOf(post);
            if (request.Covers(url)) continue;
            request.End();
            if (!string.IsNullOrEmpty(url)) request.Start(pictures, url);
        }
    }
}
