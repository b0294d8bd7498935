using Lumo.App;

namespace Lumo;

/// <summary>Told once the file is there: its path, and the seconds that were recorded.</summary>
public delegate void OnVideoRecorded(string path, float duration);

/// <summary>Films the stage with its stickers, its sound and, if wanted, the voice of the user.</summary>
public class VideoRecorder : MonoSingleton<VideoRecorder>
{
    const int frameRate = 30;
    const int bitrate = 6_000_000, keyframeInterval = 3, MostSamples = 48000;

    MediaClock? _recordingClock;
    MovieWriter? _videoRecorder;
    CameraTap? _renderTextureInput;
    Microphone? _microphoneDevice;
    SoundTap? _mixerDevice;
    VideoAndClipAudioRecorder? _audioRecorder;
    OnVideoRecorded? _callback;
    Task? _stopping;
    bool _fixedLength;
    float _totalDuration, _duration;

    static ProduceStatusController Shoot => ProduceStatusController.Instance;

    /// <summary>The seconds recorded so far, and those of a recording with a fixed length. Once a frame.</summary>
    public event Action<float, float>? onRecording;

    public bool recording { get; private set; }

    /// <summary>Nothing more can come of the recording; <see cref="StopRecording"/> tells why.</summary>
    public bool Failed => recording && _videoRecorder!.Failed;

    /// <summary>The sound of the last recording, until the next one starts; none when it had no sound.</summary>
    public SoundClip? recordAudioClip { get; private set; }

    /// <summary>Nothing happens while a recording runs or is being finished.</summary>
    /// <param name="cameras">The last one's target is filmed.</param>
    /// <param name="recordAudio">What is heard goes into the film.</param>
    /// <param name="recordMicrophone">The voice of the user too.</param>
    /// <param name="onVideoRecorded">Called before <see cref="StopRecording"/> completes.</param>
    /// <param name="duration">Above 0 it ends by itself after so many seconds.</param>
    /// <param name="note">Finds the film again after a killed program (<see cref="App.Data.NewWork.NoteOf"/>).</param>
    public void StartRecording(
        Camera[]? cameras, bool recordAudio, bool recordMicrophone, OnVideoRecorded? onVideoRecorded, float duration,
        string? note = null)
    {
        if (cameras is null or [] || recording) return;
        RecordingSetup.Instance.PrepareRecording();
        var rate = recordAudio ? Math.Min(SoundListener.OutputRate, MostSamples) : 0;
        var channels = recordAudio ? SoundListener.OutputChannels : 0;
        (_callback, _recordingClock) = (onVideoRecorded, new MediaClock());
        var format = new MovieFormat(
            RecordingSetup.Width, RecordingSetup.Height, frameRate, bitrate, keyframeInterval, rate, channels);
        _videoRecorder = new MovieWriter(format, note);
        _renderTextureInput = new CameraTap(cameras[^1], _videoRecorder, _recordingClock);
        Destroy(recordAudioClip);
        recordAudioClip = null;
        if (recordAudio) RecordSound(recordMicrophone, rate, channels);
        (_duration, _totalDuration, _fixedLength) = (0, duration, duration > 0);
        (recording, _stopping) = (true, null);
    }

    /// <summary>Completes when the file is there and the screen is as usual again.</summary>
    /// <exception cref="IOException">The film could not be written. The next recording can start as usual.</exception>
    public Task StopRecording()
    {
        _fixedLength = false;
        return recording ? _stopping ??= Stop() : Task.CompletedTask;
    }

    /// <summary>For the next recording: some headsets need seconds to wake, which would be missing from the film.</summary>
    public void OpenMicrophone() => _microphoneDevice ??= Microphone.Open();

    /// <summary>Also one that was opened for a recording that has not come.</summary>
    public void CloseMicrophone()
    {
        _microphoneDevice?.Close();
        _microphoneDevice = null;
    }

    /// <summary>0 to 4.</summary>
    public void SetMicrophoneVolume(float volume)
    {
        if (_microphoneDevice != null) _microphoneDevice.Gain = volume;
    }

    public SoundClip? GetRecordedAudioClip() => recordAudioClip;

    protected override void OnFrame()
    {
        if (!recording || _stopping != null) return;
        _duration += Clock.Delta;
        if (_microphoneDevice?.Gone == true && Shoot.UseMicrophone) Shoot.LoseMicrophone();
        if (_fixedLength && _duration >= _totalDuration) StopRecording().Forget();
        onRecording?.Invoke(_duration, _totalDuration);
    }

    protected override void OnPaused(bool paused)
    {
        if (recording) _recordingClock!.Paused = paused;
    }

    void RecordSound(bool withVoice, int rate, int channels)
    {
        if (AudioMixerManager.Instance.lisener.OrNull() is not { } listener)
        {
            EngineLog.Warn("Cannot find AudioListener, could not record audio");
            return;
        }

        if (withVoice) OpenMicrophone();
        if (withVoice && _microphoneDevice == null) Shoot.LoseMicrophone();
        _audioRecorder = new VideoAndClipAudioRecorder(rate, channels, _videoRecorder!, _recordingClock!);
        _mixerDevice = new SoundTap(listener, _microphoneDevice);
        _mixerDevice.Start(_audioRecorder.CommitSamples);
    }

    async Task Stop()
    {
        _mixerDevice?.Stop();
        CloseMicrophone();
        _renderTextureInput!.Dispose();
        (_mixerDevice, _renderTextureInput) = (null, null);
        try
        {
            if (_audioRecorder != null) recordAudioClip = await Wait.OnWorker(_audioRecorder.FinishWriting);
            _audioRecorder = null;
            var path = await FinishFile();
            EngineLog.Info("Saved recording to: " + path);
            Loop.Guard(() => _callback?.Invoke(path, _duration), this);
        }
        finally
        {
            // The last frames still show what was filmed.
            for (var i = 0; i < 3; i++) await Wait.FrameEnd();
            if (!recording) RecordingSetup.Instance.EndRecording(goesOn: false);
        }
    }

    async Task<string> FinishFile()
    {
        try
        {
            return await _videoRecorder!.Finish();
        }
        finally
        {
            // It holds the buffers of many pictures.
            (recording, _videoRecorder) = (false, null);
        }
    }
}
