/*
 * Takes a work through storing its covers, storing its file, preparing it if it is a film, and
 * creating the post, which needs the addresses the earlier steps yield. Run moves _step forward as
 * it goes, and Progress works out a fraction from that step, so it can be read while Run is
 * waiting. Run starts from the first step each time, and its failures come back as a
 * PublishFailure with the text to show.
 */
using Lumo.App.Data;
using static Lumo.AliyunOSSUpload;

namespace Lumo;

/// <summary>Why a work was not published, and what the user can do. Without a title it is said in passing.</summary>
public sealed record PublishFailure(string Text, string? Title = null, string? Button = null);

/// <summary>
/// Makes a post of a work: stores its cover and its file, has a film prepared, and creates the post. After a failure it
/// can be run again.
/// </summary>
sealed class WorkUpload(ProducePublishData work)
{
    /// <summary>
    /// With one second before each poll, a film gets at least 30 seconds before the wait is given
    /// up.
    /// </summary>
    const int MostPolls = 30, Prepared = 100;

    readonly AliyunOSSUpload _oss_thumbnail = new(), _oss_asset = new();
    Step _step;
    /// <summary>
    /// In percent. At 40, Progress gives 0.8 + 0.15 * 40 / 100 = 0.86. Run sets it back to 0, since
    /// a 100 left from an earlier run would end the polling at once.
    /// </summary>
    int _encodeProgress;

    /// <summary>
    /// A file that is half sent stands at 0.05 + 0.75 * 0.5 = 0.425. A photo skips Prepare and goes
    /// from 0.8 to 0.95.
    /// </summary>
    enum Step { Cover, Asset, Prepare, Post }

    /// <summary>0 to 1.</summary>
    public float Progress => _step switch
    {
        Step.Cover => 0.05f * _oss_thumbnail.GetUploadProgress(),
        Step.Asset => 0.05f + 0.75f * _oss_asset.GetUploadProgress(),
        Step.Prepare => 0.8f + 0.15f * _encodeProgress / Prepared,
        _ => 0.95f
    };

    bool IsVideo => work.publishType == ProducePublishType.Video;

    /// <summary>
    /// Used for the upload and again for the path given to the encoder, so both must see the same
    /// value.
    /// </summary>
    string Folder => IsVideo && work.useMicrophone ? aliyun_AssetVoicePath : aliyun_AssetPath;

    string Bucket => IsVideo ? aliyun_VideoBucket : aliyun_PhotoBucket;

    /// <param name="post">Creates the post of the public addresses of work and covers.</param>
    /// <returns>None when it is published.</returns>
    public async Task<PublishFailure?> Run(
        Func<string, string, Task<ResultWithCodeAndData<string>>> post)
    {
        (_step, _encodeProgress) = (Step.Cover, 0);
        if (!IsUnchanged(work.thumbnails, work.thumbnailSize))
            return new(Text(LocaleKey.ProducePublishPanel_UpLoadData_Toast));
        if (!IsUnchanged([work.assetPath!], [work.assetSize]))
            return new(Text(LocaleKey.ProducePublishPanel_UpLoadData_Toast1));

        List<UploadData> covers = [.. work.thumbnails.Select(path => PictureUpload.Picture(aliyun_ThumbnailPath, path))];
        var stored = await _oss_thumbnail.Upload(covers);
        // A null result passes here and later counts as an empty list of covers, whereas for the
        // file itself null is a failure.
        if (stored is { Ok: false })
            return Failure(LocaleKey.ProducePublishPanel_UpLoadData_ShowDialogMessageBox, stored.error);

        _step = Step.Asset;
        var sent = await _oss_asset.Upload([new(aliyun_EndPoint, Bucket, Folder, work.assetPath!)]);
        if (sent is not { Ok: true })
            return Failure(LocaleKey.ProducePublishPanel_UpLoadData_ShowDialogMessageBox2, sent?.error);
        if (sent.data is not [var address, ..])
            return Failure(LocaleKey.ProducePublishPanel_UpLoadData_ShowDialogMessageBox4,
                Text(LocaleKey.ProducePublishPanel_UpLoadData_ShowDialogMessageBox5));
        // Only the file name of the address is passed on, because Prepare puts the folder in front
        // of it again.
        if (IsVideo && await Prepare(Path.GetFileName(address)) is { } unprepared) return unprepared;

        _step = Step.Post;
        var thumbnails = ChangeCDNPath(string.Join(';', stored?.data ?? []), UploadType.thumbnail);
        var reply = await post(ChangeCDNPath(address, IsVideo ? UploadType.video : UploadType.image), thumbnails);
        return reply.Ok ? null : Failure(LocaleKey.ProducePublishPanel_UpLoadData_ShowDialogMessageBox13,
            reply.error ?? Text(LocaleKey.ProducePublishPanel_UpLoadData_ShowDialogMessageBox14));
    }

    /// <summary>
    /// Pairs files and sizes by position, so both lists must be in the same order. Empty lists
    /// pass. Existence is checked first, as reading the length of a missing file throws.
    /// </summary>
    static bool IsUnchanged(List<string> files, List<long> sizes) =>
        files.Zip(sizes).All(file => File.Exists(file.First) && new FileInfo(file.First).Length == file.Second);

    static string Text(string key) => Locale.GetText(key);

    static PublishFailure Failure(string title, string? text) =>
        new(text ?? LumoNetError.UpLoadFailed, Text(title), Text(LocaleKey.ProducePublishPanel_UpLoadData_ShowDialogMessageBox1));

    /// <summary>A poll that fails counts like one that finds the film unfinished.</summary>
    async Task<PublishFailure?> Prepare(string name)
    {
        _step = Step.Prepare;
        var server = HttpManager.Instance;
        var region = Settings.Get("storage.region", "oss-cn-shanghai");
        var task = await server.SubmitEncodeTask($"{Folder}/{name}", region, Bucket);
        if (!task.Ok)
            return Failure(LocaleKey.ProducePublishPanel_UpLoadData_ShowDialogMessageBox7,
                Text(LocaleKey.ProducePublishPanel_UpLoadData_ShowDialogMessageBox8));

        for (var polls = 0; polls < MostPolls; polls++)
        {
            await Wait.Seconds(1);
            // A failed poll keeps the last known progress, so the bar does not fall back.
            if (await server.CheckEncodeTaskProgress(task.data) is { Ok: true } state) _encodeProgress = state.data;
            if (_encodeProgress >= Prepared) return null;
        }

        return Failure(LocaleKey.ProducePublishPanel_UpLoadData_ShowDialogMessageBox10,
            Text(LocaleKey.ProducePublishPanel_UpLoadData_ShowDialogMessageBox11));
    }
}
