using System.Text;

namespace Lumo;

/// <summary>
/// The object store's operations on one object. They block, and throw a <see cref="StorageException"/>.
/// </summary>
sealed class StoredObject(UploadData target, STSAccess access)
{
    /// <summary>
    /// A film has so many parts that on a poor line one of them is lost nearly always. What breaks off is sent again.
    /// </summary>
    internal const int Tries = 4;

    const int LimitSeconds = 120;

    static readonly TimeSpan Pause = TimeSpan.FromSeconds(0.5);

    readonly string _escaped = AliyunOSSUpload.CombinOSSPath(
        target.endPoint, target.bucket, target.subPath, Uri.EscapeDataString(target.ObjectName));

    public string Address { get; } =
        AliyunOSSUpload.CombinOSSPath(target.endPoint, target.bucket, target.subPath, target.ObjectName);

    /// <param name="content">The whole object.</param>
    /// <param name="sent">Hears of each further count of bytes that went out, but not of those that go out again.</param>
    /// <returns>The status of the reply.</returns>
    public int Put(byte[] content, Action<int> sent)
    {
        var most = 0;
        using var call = Persist(() =>
        {
            var now = 0;
            return Call("PUT").Header("callbackURL", Address).Body(content, count =>
            {
                now += count;
                if (now <= most) return;
                sent(now - most);
                most = now;
            });
        });
        return call.Status;
    }

    /// <returns>The id of the upload.</returns>
    public string StartParts()
    {
        using var call = Persist(() => Call("POST", "?parts"));
        return call.Text;
    }

    /// <returns>The tag of the part.</returns>
    public string PutPart(string upload, int number, byte[] content)
    {
        using var call = Persist(() =>
            Call("PUT", $"?upload={Uri.EscapeDataString(upload)}&part={number}").Body(content));
        return call.Reply("lumo-tag") ?? throw new StorageException("The store did not confirm the part.");
    }

    public void CompleteParts(string upload, IEnumerable<string> tags)
    {
        var parts = JsonText.Write(tags.Select((tag, index) => new PartTag(index + 1, tag)).ToList());
        using var call = Send(Call("POST", $"?upload={Uri.EscapeDataString(upload)}")
            .Header("Content-Type", "application/json").Body(Encoding.UTF8.GetBytes(parts)));
    }

    /// <summary>For what may be done twice.</summary>
    static WebCall Persist(Func<WebCall> prepare)
    {
        for (var left = Tries - 1; left > 0; left--)
        {
            var call = prepare();
            call.SendAndWait();
            if (call.End != WebEnd.NoReply || call.TimedOut) return Checked(call);
            call.Dispose();
            Thread.Sleep(Pause);
        }

        return Send(prepare());
    }

    static WebCall Send(WebCall call)
    {
        call.SendAndWait();
        return Checked(call);
    }

    static WebCall Checked(WebCall call)
    {
        if (call.End == WebEnd.Ok) return call;
        using (call) throw new StorageException(call.Error, call.Reply("lumo-storage-error"));
    }

    WebCall Call(string verb, string query = "") => new WebCall(verb, _escaped + query).Exact().Limit(LimitSeconds)
        .Header("lumo-key", access.accessKeyId ?? "")
        .Header("lumo-secret", access.accessKeySecret ?? "")
        .Header("lumo-session", access.securityToken ?? "");

    sealed class PartTag(int part, string tag)
    {
        public int part = part;
        public string tag = tag;
    }
}
