namespace Lumo.Benchmarks;

/// <summary>
/// How long a voice is under way from a microphone to somebody else's loudspeaker, without the network between them. The
/// machine's microphone has to hear its loudspeaker: then a short tone comes back again and again.
/// </summary>
sealed class VoiceRun : ITimedRun
{
    const int Rate = 48000, ToneLength = Rate / 100, FewTones = 20;
    const double SecondsBetween = 2, Limit = 200, Aim = 80;
    const float Loud = 0.08f, EchoVolume = 0.5f;

    /// <summary>When the microphone heard a tone begin, in samples.</summary>
    readonly List<long> _onsets = [];

    long _heard, _lastLoud = -Rate;

    public string Name => "voice";

    public string About => "milliseconds from a microphone to a loudspeaker that it hears; needs a window and sound devices; takes how often (20), every two seconds";

    public bool Run(string[] arguments)
    {
        using var bench = new ClientBench(Output.Window);
        Loop.Options.ManualClock = false;
        var ears = new SceneObject("Ears").Add<RemoteVoice>();
        ears.Get<SoundSource>()!.Volume = EchoVolume;
        var recorder = new VoiceRecorder(ears.Hear);
        if (Microphone.Open(rate: Rate) is not { } microphone || !recorder.Start()) throw new IOException("There is no microphone.");
        microphone.Heard += Hear;
        var beeper = new SceneObject("Beeper").Add<SoundSource>();
        beeper.Clip = SoundClip.FromSamples("beep", [.. Enumerable.Range(0, ToneLength).Select(Tone)], 1, Rate);

        var tones = arguments is [var count, ..] ? int.Parse(count) : FewTones;
        List<double> delays = [];
        var began = Clock.Real;
        for (var i = 0; i < tones; i++)
        {
            lock (_onsets) _onsets.Clear();
            beeper.Play();
            var end = Clock.Real + SecondsBetween;
            Loop.StepUntil(() => Clock.Real > end, 2 * SecondsBetween);
            lock (_onsets) if (_onsets is [var spoken, var echo, ..]) delays.Add((echo - spoken) * 1000.0 / Rate);
        }

        // With much less, what is heard falls ever further behind.
        Bench.Report("of the time, the microphone delivered", 100 * _heard / (Clock.Real - began) / Rate, "%");
        recorder.Stop();
        microphone.Close();
        if (delays.Count == 0) throw new IOException("The microphone does not hear the loudspeaker.");
        Console.WriteLine(string.Join(" ", delays.Select(delay => $"{delay:0}")));
        return Bench.Report("from microphone to loudspeaker, median", Bench.Percentile(delays, 50), "ms", Aim)
            & Bench.Report("slowest", delays.Max(), "ms", Limit);
    }

    static float Tone(int sample) => 0.8f * MathF.Sin(MathF.Tau * 600 * sample / Rate);

    void Hear(float[] samples)
    {
        foreach (var sample in samples)
        {
            _heard++;
            if (Math.Abs(sample) < Loud) continue;
            if (_heard - _lastLoud > ToneLength)
            {
                lock (_onsets) _onsets.Add(_heard);
            }

            _lastLoud = _heard;
        }
    }
}
