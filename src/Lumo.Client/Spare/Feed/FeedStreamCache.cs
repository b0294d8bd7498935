namespace Lumo.App.UI;

/// <summary>The latest pictures of a list. Who wants one asks again and again until it is there.</summary>
public class FeedStreamCache
{
    const int maxCacheCount = 32;

    readonly Dictionary<string, SharedPicture> cacheDic = [];

    /// <summary>The addresses of the pictures that are there, the oldest first.</summary>
    readonly List<string> texList = [];

    /// <summary>None yet at the first call, and none ever when it cannot be had.</summary>
    public Texture? GetTexture(string url)
    {
        if (cacheDic.TryGetValue(url, out var picture))
            return picture.Texture.IsCompletedSuccessfully ? picture.Texture.Result : null;
        LoadTextureByWeb(url).Forget();
        return null;
    }

    public void CleanCache()
    {
        foreach (var picture in cacheDic.Values) picture.GiveBack();
        cacheDic.Clear();
        texList.Clear();
    }

    async Task LoadTextureByWeb(string url)
    {
        while (cacheDic.Count > maxCacheCount && texList is [var oldest, ..])
        {
            texList.RemoveAt(0);
            cacheDic.Remove(oldest, out var old);
            old!.GiveBack();
        }

        var picture = cacheDic[url] = SharedPicture.Of(url);
        if (await picture.Texture != null && cacheDic.GetValueOrDefault(url) == picture) texList.Add(url);
    }
}
