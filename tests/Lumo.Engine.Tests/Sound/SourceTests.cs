using System.Diagnostics;

namespace Lumo.Engine.Tests.Sound;

public class SourceTests : SoundTest
{
    [Fact]
    public void A_tone_is_heard_as_it_was_made_and_a_recording_of_it_sounds_the_same()
    {
        var tone = Tone();
        Source(tone).Play();
        var heard = Hear(1);
        Assert.All(heard.Index(), sample =>
            Assert.Equal(0.5f * MathF.Sin(MathF.Tau * 440 * sample.Index / Rate), sample.Item, 0.0001f));

        var recording = SoundClip.FromSamples("recording", heard, 1, Rate);
        Source(recording).Play();
        Assert.Equal(heard, Hear(1));
        Assert.Equal(1, recording.Length, 0.02f);
    }

    [Fact]
    public void Pausing_keeps_the_place_and_stopping_does_not()
    {
        var source = Source(Tone(seconds: 10));
        source.Play();
        Advance(2);
        source.Pause();
        Advance(1);
        Assert.False(source.Playing);
        Assert.Equal(2, source.Time, 0.03f);

        source.Play();
        Advance(1);
        Assert.Equal(3, source.Time, 0.03f);

        source.Stop();
        Assert.Equal(0, source.Time);
        source.Play();
        Advance(1);
        Assert.Equal(1, source.Time, 0.03f);

        source.Time = 9.5f;
        Advance(1);
        Assert.False(source.Playing);
        Assert.Equal(0, source.Time);
    }

    [Theory]
    [InlineData(48000, 1)]
    [InlineData(44100, 1)]
    [InlineData(16000, 3)]
    public void A_loop_has_no_joint_in_any_rate(int rate, int tolerance)
    {
        var source = Source(Tone(frequency: 100, seconds: 0.05, rate: rate));
        source.Loop = true;
        source.Play();
        Assert.All(Hear(1).Index(), sample => Assert.Equal(
            0.5f * MathF.Sin(MathF.Tau * 100 * sample.Index / Rate), sample.Item, 0.001f * tolerance));
    }

    [Fact]
    public void A_loop_that_is_shorter_than_a_step_of_the_mix_is_heard()
    {
        var source = Source(SoundClip.FromSamples("click", [0.5f], 1, 5 * Rate));
        source.Loop = true;
        source.Play();
        Assert.All(Hear(0.1), sample => Assert.Equal(0.5f, sample, 0.001f));
    }

    [Fact]
    public void Two_sources_sound_together_and_nothing_ends_with_a_click()
    {
        var (low, high) = (Source(Tone(0.4f, 300, 10)), Source(Tone(0.2f, 900, 10)));
        low.Play();
        high.Play();
        var both = Hear(1);
        Assert.Equal((0.4f, 0.2f), (Spectrum.LevelOf(both, 300), Spectrum.LevelOf(both, 900)), Within(0.01f));

        low.Pause();
        high.Mute = true;
        var end = Hear(0.2);
        Assert.True(end.Zip(end.Skip(1), (a, b) => Math.Abs(a - b)).Max() < 0.05f);
        Assert.All(end[1000..], sample => Assert.Equal(0, sample));
    }

    [Fact]
    public void Loudness_follows_the_mixer_in_decibels()
    {
        var mixer = MixerOf("<Group Name='Master'><Group Name='Bgm'/></Group>");
        var source = Source(Tone(seconds: 60), mixer.Group("Bgm"));
        source.Play();
        Assert.All(
            ((float Bgm, float Master, float Level)[])
            [
                (0, 0, 0.5f), (-20, 0, 0.05f), (-20, 6.0206f, 0.1f), (-80, 0, 0), (0, -80, 0), (0, 0, 0.5f)
            ],
            row =>
            {
                mixer.Set("Bgm", row.Bgm);
                mixer.Set("Master", row.Master);
                Advance(0.1);
                Assert.Equal(row.Level, Spectrum.LevelOf(Hear(0.5), 440), 0.001f);
            });
        mixer.Set("unknown", 3);
        Assert.Equal((0, 0), (mixer.Get("unknown"), mixer.Get("Bgm")));
    }

    [Fact]
    public void A_live_clip_is_heard_as_it_comes_and_silent_when_nothing_comes()
    {
        var voice = SoundClip.Live(1, 16000);
        Source(voice).Play();
        Assert.All(Hear(0.5), sample => Assert.Equal(0, sample));

        var at = 0;
        var heard = new List<float>();
        for (var i = 0; i < 30; i++)
        {
            var spoken = new float[800];
            foreach (ref var sample in spoken.AsSpan()) sample = 0.5f * MathF.Sin(MathF.Tau * 200 * at++ / 16000);
            voice.Feed(spoken);
            heard.AddRange(Hear(0.05));
        }

        Assert.Equal(0.5f, Spectrum.LevelOf(heard.ToArray().AsSpan(Rate / 2, Rate / 2), 200), 0.01f);
        Advance(0.2);
        Assert.All(Hear(0.2), sample => Assert.Equal(0, sample));
    }

    [Fact]
    public void Filters_run_in_the_order_of_the_siblings_also_where_nothing_plays()
    {
        var parent = new SceneObject("Bus").Node;
        var bus = new float[960];
        var monitor = Source(parent: parent);
        var input = Source(Tone(), parent: parent);
        var start = Source(parent: parent);
        start.Node.MoveFirst();
        monitor.Node.MoveLast();
        monitor.Filter = new Filter(samples => bus.CopyTo(samples));
        start.Filter = new Filter(_ => bus.AsSpan().Clear());
        input.Filter = new Filter(samples =>
        {
            samples.CopyTo(bus);
            samples.Clear();
        });
        input.Play();
        Assert.Equal(0.5f, Spectrum.LevelOf(Hear(0.5), 440), 0.01f);

        input.Object.Active = false;
        Assert.Equal(0, Spectrum.LevelOf(Hear(0.5).AsSpan(1000), 440), 0.001f);
    }

    [Fact]
    public void Switched_off_or_destroyed_things_fall_silent()
    {
        var (off, orphan) = (Source(Tone(seconds: 10)), Source(Tone(seconds: 10)));
        off.Play();
        orphan.Play();
        Advance(0.1);
        off.Object.Active = false;
        EngineObject.DestroyNow(orphan.Clip);
        Advance(0.1);
        Assert.All(Hear(0.1), sample => Assert.Equal(0, sample));
        Assert.False(off.Playing || orphan.Playing);
        off.Play();
        Assert.False(off.Playing);
    }

    [Fact]
    public void Without_a_device_sound_goes_on_at_the_pace_of_time()
    {
        Options.ManualClock = false;
        Restart();
        var (source, watch) = (Source(Tone(seconds: 60)), Stopwatch.StartNew());
        source.Play();
        Until(() => source.Time > 0.3f);
        Assert.True(watch.Elapsed.TotalSeconds > 0.28);
        source.Stop();
        Options.ManualClock = true;
    }

    static SoundMixer MixerOf(string groups) =>
        SoundMixer.Read(System.Xml.Linq.XElement.Parse($"<SoundMixer>{groups}</SoundMixer>"), null!);

    static IEqualityComparer<(float, float)> Within(float tolerance) => EqualityComparer<(float, float)>.Create(
        (a, b) => Math.Abs(a.Item1 - b.Item1) <= tolerance && Math.Abs(a.Item2 - b.Item2) <= tolerance);

    sealed class Filter(FilterCall call) : ISoundFilter
    {
        public void Process(Span<float> samples, int channels) => call(samples);
    }

    delegate void FilterCall(Span<float> samples);
}
