using Lumo.Server.Http;
using Lumo.Server.People;

namespace Lumo.Server.Storage;

/// <summary>The hosts "img" and "vid": uploads under their keys, and the pictures of the content.</summary>
internal sealed class MediaHosts(Backend backend) : IArea
{
    public void Map(RouteTable routes)
    {
        foreach (var bucket in Bucket.All)
        {
            routes.Sites[bucket.Site] = call => ServeAsync(call, bucket, call.Path.TrimStart('/'));
        }
    }

    async Task ServeAsync(Call call, Bucket bucket, string key)
    {
        var isMarked = key.StartsWith(MarkedCopies.Folder, StringComparison.Ordinal);
        if (Bucket.IsForOperators(isMarked ? key[MarkedCopies.Folder.Length..] : key)
            && backend.Sessions.Find(call.Header("user-token"))?.Role != Role.Operator)
        {
            await call.SendStatus(StatusCodes.Status403Forbidden);
            return;
        }

        await call.SendFile(isMarked
            ? backend.Area<MarkedCopies>().Open(bucket, key)
            : backend.Objects.OpenAny(bucket, key));
    }
}
