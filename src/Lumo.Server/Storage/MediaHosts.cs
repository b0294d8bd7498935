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
            routes.Sites[bucket.Site] = call => Serve(call, bucket, call.Path.TrimStart('/'));
        }
    }

    Task Serve(Call call, Bucket bucket, string key)
    {
        if (Bucket.IsForOperators(key) && backend.Sessions.Find(call.Header("user-token"))?.Role != Role.Operator)
        {
            return call.SendStatus(StatusCodes.Status403Forbidden);
        }

        var file = backend.Objects.Open(bucket, key);
        if (bucket == Bucket.Images) file ??= backend.Objects.OpenBuilt(key);
        return call.SendFile(file);
    }
}
