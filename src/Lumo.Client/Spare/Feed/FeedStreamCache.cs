namespace Lumo.App.UI;

/// <summary>The latest pictures of a list. Who wants one asks again and again until it is there.</summary>
public class FeedStreamCache
{
    const int maxCacheCount = 32;

    readonly Dictionary<string, SharedPicture> _cacheDic = [];

    /// <summary>The addresses of the pictures that are there, the oldest first.</summary>
    readonly List<string> _texList = [];

    /// <summary>None yet at the first call, and none ever when it cannot be had.</summary>
    public Texture? GetTexture(string url)
    {
        if (_cacheDic.TryGetValue(url, out var picture))
            return picture.Texture.IsCompletedSuccessfully ? picture.Texture.Result : null;
        LoadTextureByWeb(url).Forget();
        return null;
    }

    public void CleanCache()
    {
        foreach (var picture in _cacheDic.Values) picture.GiveBack();
        _cacheDic.Clear();
        _texList.Clear();
    }

    async Task LoadTextureByWeb(string url)
    {
        while (_cacheDic.Count > maxCacheCount && _texList is [var oldest, ..])
        {
            _texList.RemoveAt(0);
            _cacheDic.Remove(oldest, out var old);
            old!.GiveBack();
        }

        var picture = _cacheDic[url] = SharedPicture.Of(url);
        if (await picture.Texture != null && _cacheDic.GetValueOrDefault(url) == picture) _texList.Add(url);
    }
}
