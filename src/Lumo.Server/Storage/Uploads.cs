using System.Security.Cryptography;
using System.Text.Json;
using Lumo.Server.Http;
using Lumo.Server.People;

namespace Lumo.Server.Storage;

/// <summary>
/// The hosts "BUCKET.store": files whole or in parts, with short-lived keys. Parts lie on the disk, so an upload
/// outlasts a restart.
/// </summary>
internal sealed class Uploads(Backend backend) : IArea
{
    public const int PartBytes = 102_400;

    const long KeyLife = 15 * TimeSpan.MillisecondsPerMinute;
    const long UploadLife = TimeSpan.MillisecondsPerHour;
    const int MostOpenUploads = 10;

    /// <summary>Long enough for a work that could not be published at once.</summary>
    const int DaysLoose = 7;

    const int MostListBytes = 1 << 20, CopyBytes = 64 << 10;

    public void Map(RouteTable routes)
    {
        routes.Get("/oss/token", IssueKey);
        routes.Sites["store"] = call => Refuse(call, new StorageError("NoSuchBucket", StatusCodes.Status404NotFound));
        foreach (var bucket in Bucket.All)
        {
            routes.Sites[bucket.Name + ".store"] = call => Serve(call, bucket);
        }
    }

    /// <summary>Forgets old keys, uploads that nobody finished, and those that no record has ever named.</summary>
    public void RemoveStale() => backend.Db.Write(sql =>
    {
        sql.Run("DELETE FROM object WHERE named = 0 AND at < ?1", backend.Clock.Sure - Backend.Days(DaysLoose));
        sql.Run("DELETE FROM storage_key WHERE expires < ?1", backend.Now - Backend.Days(1));
        sql.Run("DELETE FROM upload WHERE started < ?1", backend.Now - UploadLife);
        var folder = new DirectoryInfo(backend.Folder["uploads"]);
        foreach (var parts in folder.GetDirectories())
        {
            if (!sql.Any("SELECT 1 FROM upload WHERE id = ?1", parts.Name)) parts.Delete(recursive: true);
        }

        var deadline = DateTime.UtcNow.AddMilliseconds(-UploadLife);
        foreach (var torn in folder.GetFiles().Where(file => file.LastWriteTimeUtc < deadline))
        {
            torn.Delete();
        }
    });

    object IssueKey(Call call)
    {
        var key = new { accessKeyId = Secret.New(12), accessKeySecret = Secret.New(), securityToken = Secret.New() };
        var (secret, token) = (Secret.Hash(key.accessKeySecret), Secret.Hash(key.securityToken));
        backend.Db.Write(sql => sql.Run(
            "INSERT INTO storage_key (id, secret_hash, token_hash, account, expires) VALUES (?1, ?2, ?3, ?4, ?5)",
            key.accessKeyId, secret, token, call.Me, backend.Now + KeyLife));
        return key;
    }

    async Task Serve(Call call, Bucket bucket)
    {
        try
        {
            var target = new Target(bucket, call.Path.TrimStart('/'), Authorise(call));
            if (!bucket.Takes(target.Key)) throw new StorageError("InvalidObjectName");

            await ((call.Method, call.Optional("upload")) switch
            {
                ("POST", null) when call.Optional("parts") != null => call.SendText(Begin(target)),
                ("PUT", null) => Put(target, file => CopyBody(call, file, bucket.MostBytes)),
                ("PUT", { } upload) => PutPart(call, target, upload),
                ("POST", { } upload) => Complete(call, target, upload),
                _ => throw new StorageError("InvalidArgument"),
            });
        }
        catch (StorageError error)
        {
            await Refuse(call, error);
        }
    }

    static Task Refuse(Call call, StorageError error)
    {
        call.SetHeader("lumo-storage-error", error.Message);
        return call.SendStatus(error.Status);
    }

    long Authorise(Call call)
    {
        var key = backend.Db.Read(sql => sql.Row(
            "SELECT secret_hash, token_hash, account, expires FROM storage_key WHERE id = ?1",
            row => new StoredKey((byte[])row[0], (byte[])row[1], row.GetInt64(2), row.GetInt64(3)),
            call.Header("lumo-key")));
        if (key == null) throw StorageError.Denied("InvalidAccessKeyId");

        var (secret, token) = (call.Header("lumo-secret"), call.Header("lumo-session"));
        if (!Secret.Matches(secret, key.SecretHash)) throw StorageError.Denied("SignatureDoesNotMatch");
        if (!Secret.Matches(token, key.TokenHash) || key.Expires <= backend.Now) throw StorageError.Denied();
        return key.Account;
    }

    Task Put(Target target, Func<Stream, Task> write) =>
        backend.Objects.PutAsync(target.Bucket, target.Key, target.Account, write);

    static async Task CopyBody(Call call, Stream file, long mostBytes)
    {
        if (call.Http.Request.ContentLength > mostBytes) throw StorageError.TooLarge();

        var buffer = new byte[CopyBytes];
        while (await call.Http.Request.Body.ReadAsync(buffer, call.Http.RequestAborted) is > 0 and var count)
        {
            if (file.Position + count > mostBytes) throw StorageError.TooLarge();
            await file.WriteAsync(buffer.AsMemory(0, count));
        }
    }

    string Begin(Target target) => backend.Db.Write(sql =>
    {
        ObjectStore.CheckFree(sql, target.Key, target.Account);

        // Who lost the answer begins again.
        sql.Run("DELETE FROM upload WHERE account = ?1 AND bucket = ?2 AND key = ?3",
            target.Account, target.Bucket.Name, target.Key);
        var open = sql.Number("SELECT count(*) FROM upload WHERE account = ?1", target.Account);
        if (open >= MostOpenUploads) throw StorageError.Denied();

        var id = Secret.New(16);
        sql.Run("INSERT INTO upload (id, bucket, key, account, started) VALUES (?1, ?2, ?3, ?4, ?5)",
            id, target.Bucket.Name, target.Key, target.Account, backend.Now);
        Directory.CreateDirectory(Path.Combine(backend.Folder["uploads"], id));
        return id;
    });

    async Task PutPart(Call call, Target target, string upload)
    {
        var folder = PartsOf(target, upload);
        if (!int.TryParse(call.Text("part"), out var number) || number < 1) throw new StorageError("InvalidPart");
        if ((number - 1L) * PartBytes >= target.Bucket.MostBytes) throw StorageError.TooLarge();

        var bytes = await Forms.ReadBodyAsync(call, PartBytes) ?? throw StorageError.TooLarge();
        var beside = Path.Combine(folder, Secret.New(8) + ".new");
        await File.WriteAllBytesAsync(beside, bytes);
        File.Move(beside, Path.Combine(folder, number.ToString()), overwrite: true);
        call.SetHeader("lumo-tag", TagOf(bytes));
    }

    async Task Complete(Call call, Target target, string upload)
    {
        var folder = PartsOf(target, upload);
        var parts = ReadList(await Forms.ReadBodyAsync(call, MostListBytes) ?? throw StorageError.TooLarge());
        var isRising = parts.Zip(parts.Skip(1)).All(pair => pair.First.Part < pair.Second.Part);
        if (!isRising) throw new StorageError("InvalidPartOrder");

        await Put(target, file => Join(folder, parts, file));
        var wasOpen = backend.Db.Write(sql => sql.Run("DELETE FROM upload WHERE id = ?1", upload)) > 0;
        if (wasOpen) Directory.Delete(folder, recursive: true);
    }

    // A gap, a lost part or a short one in the middle would give a file that only looks whole.
    static async Task Join(string folder, ListedPart[] parts, Stream file)
    {
        foreach (var (index, part) in parts.Index())
        {
            var path = Path.Combine(folder, part.Part.ToString());
            if (part.Part != index + 1 || !File.Exists(path)) throw new StorageError("InvalidPart");

            var bytes = await File.ReadAllBytesAsync(path);
            var isShort = index < parts.Length - 1 && bytes.Length != PartBytes;
            if (isShort || TagOf(bytes) != part.Tag) throw new StorageError("InvalidPart");
            await file.WriteAsync(bytes);
        }
    }

    /// <summary>The id becomes part of a path only after the database has known it.</summary>
    string PartsOf(Target target, string upload)
    {
        var owner = backend.Db.Read(sql => sql.Number(
            "SELECT account FROM upload WHERE id = ?1 AND bucket = ?2 AND key = ?3 AND started >= ?4",
            upload, target.Bucket.Name, target.Key, backend.Now - UploadLife));
        if (owner == 0) throw new StorageError("NoSuchUpload", StatusCodes.Status404NotFound);
        return owner == target.Account ? Path.Combine(backend.Folder["uploads"], upload) : throw StorageError.Denied();
    }

    static ListedPart[] ReadList(byte[] json)
    {
        try
        {
            var parts = JsonSerializer.Deserialize<ListedPart[]>(json, JsonSerializerOptions.Web);
            return parts is { Length: > 0 } ? parts : throw new StorageError("InvalidPart");
        }
        catch (JsonException)
        {
            throw new StorageError("InvalidArgument");
        }
    }

    static string TagOf(byte[] bytes) => Convert.ToHexStringLower(SHA256.HashData(bytes), 0, 16);

    sealed record StoredKey(byte[] SecretHash, byte[] TokenHash, long Account, long Expires);

    sealed record Target(Bucket Bucket, string Key, long Account);

    readonly record struct ListedPart(int Part, string? Tag);
}
