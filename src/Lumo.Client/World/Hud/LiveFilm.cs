using Lumo.App.Data;

namespace Lumo;

/// <summary>
/// One recording of the world, which goes on meanwhile. What is cut off by a lost link, or because the user leaves, is
/// kept among the drafts.
/// </summary>
/// <param name="progress">Shows how far it is, and lets the user end it.</param>
/// <param name="seconds">It ends by itself then.</param>
/// <param name="taken">Hears that the take is over. To write the file can need another second.</param>
sealed class LiveFilm(ProducePauseAndProgress progress, float seconds, Action taken)
{
    const float VoiceVolume = 4;

    readonly CancellationTokenSource _stop = new();

    public enum Outcome { Finished, CutOff, Failed }

    static VideoRecorder Recorder => VideoRecorder.Instance;

    public ProducePublishData Work { get; } = WorldWorks.New(ProducePublishType.Video);

    public void CutOff() => _stop.Cancel();

    public Task<Outcome> Record() => NewWork.Taking(RecordAndKeep());

    async Task<Outcome> RecordAndKeep()
    {
        LumoNetworkManager.Instance.onReconnectCall += CutOff;
        try
        {
            await Wait.FrameEnd();
            RecordingSetup.Instance.PrepareRecording();
            await Wait.FrameEnd();
            if (!await StageWork.TakeCover(Work)) return Outcome.Failed;
            var finished = await Film();
            if (Work.assetPath == null || !NewWork.Keep(Work)) return Outcome.Failed;
            if (finished) return Outcome.Finished;
            NewWork.Want();
            return Outcome.CutOff;
        }
        catch (IOException e)
        {
            EngineLog.Warn($"The film could not be written. {e.Message}");
            return Outcome.Failed;
        }
        finally
        {
            LumoNetworkManager.Instance.OrNull()?.onReconnectCall -= CutOff;
            RecordingSetup.Instance.EndRecording();
            Hide();
        }
    }

    void Hide()
    {
        if (!progress) return;
        progress.StopProgress();
        progress.Object.Active = false;
    }

    /// <returns>False when something else than its time or the user has ended it, or the user is called away.</returns>
    async Task<bool> Film()
    {
        var (elapsed, finished) = (0f, false);
        progress.Object.Active = true;
        Recorder.StartRecording(
            [App.App.Instance.mainCamera, RecordingSetup.Instance.stickerCamera], recordAudio: true, Work.useMicrophone,
            (path, _) => (Work.assetPath, Work.assetSize) = (path, new FileInfo(path).Length), duration: -1,
            NewWork.NoteOf(Work));
        Recorder.SetMicrophoneVolume(VoiceVolume);
        while (!finished && !_stop.IsCancellationRequested && Recorder.recording && !Recorder.Failed && progress)
        {
            progress.StartProgress(elapsed, seconds, () => finished = true);
            await Wait.Frame();
            elapsed += Clock.Delta;
        }

        Work.videoDuration = elapsed;
        Hide();
        if (progress) taken();
        await Recorder.StopRecording();
        return finished && !_stop.IsCancellationRequested;
    }
}
