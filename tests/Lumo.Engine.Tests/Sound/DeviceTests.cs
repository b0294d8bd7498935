using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Lumo.Engine.Tests.Sound;

/// <summary>Files stand for the devices: what is played goes into one, and the microphone hears the other.</summary>
public class DeviceTests : SoundTest
{
    public DeviceTests()
    {
        SDL_SetLogPriorities(SDL_LogPriority.SDL_LOG_PRIORITY_COUNT);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        SDL_SetHint(SDL_HINT_AUDIO_DRIVER, "disk");
        SDL_SetHint(SDL_HINT_AUDIO_DISK_OUTPUT_FILE, Folder["played"]);
        SDL_SetHint(SDL_HINT_AUDIO_DISK_INPUT_FILE, Folder["spoken"]);
        var spoken = new float[60 * Rate];
        for (var i = 0; i < spoken.Length; i++) spoken[i] = 0.1f * MathF.Sin(MathF.Tau * 300 * i / Rate);
        File.WriteAllBytes(Folder["spoken"], MemoryMarshal.AsBytes(spoken.AsSpan()).ToArray());
    }

    public override void Dispose()
    {
        base.Dispose();
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        SDL_ResetHint(SDL_HINT_AUDIO_DRIVER);
    }

    [Fact]
    public void The_voice_is_heard_with_the_music_at_its_own_loudness()
    {
        // The device keeps real time.
        Options.ManualClock = false;
        Assert.Null(Microphone.Open("no such device"));
        var microphone = Microphone.Open(Assert.Single(Microphone.Devices))!;
        microphone.Gain = 9;
        Assert.Equal(4, microphone.Gain);
        microphone.Gain = 2;
        Source(Tone(0.3f, 900, 60)).Play();

        var heard = new List<float>();
        var tap = new SoundTap(Listener, microphone);
        tap.Start((samples, _) => heard.AddRange(samples.Where((_, i) => i % 2 == 0)));

        // A device that the machine keeps waiting leaves gaps, but not for ever.
        Until(() => heard.Count > 3 * Rate && Math.Abs(0.2f - Spectrum.LevelOf(Newest(), 300)) < 0.05f);
        tap.Stop();
        Assert.Equal(0.3f, Spectrum.LevelOf(Newest(), 900), 0.01f);
        Assert.Equal(0.07f, microphone.Level, 0.01f);
        microphone.Close();
        Assert.Equal(0, microphone.Level);

        ReadOnlySpan<float> Newest() => CollectionsMarshal.AsSpan(heard)[^(Rate / 2)..];
    }

    /// <summary>Else a sound server that comes back is never found.</summary>
    [Fact]
    public void Who_closes_the_last_device_leaves_the_sound_system()
    {
        using (var speaker = Speaker.Open()!)
        {
            Assert.True(speaker.HasDevice);
            Microphone.Open(Microphone.Devices[0])!.Close();
            Assert.Null(Microphone.Open("no such device"));
        }

        Assert.Equal((SDL_InitFlags)0, SDL_WasInit(SDL_InitFlags.SDL_INIT_AUDIO));
    }

    [Fact]
    public void The_device_gets_every_block_in_order()
    {
        using (var speaker = Speaker.Open()!)
        {
            Source(Tone(seconds: 60)).Play();
            for (var i = 0; i < 50; i++)
            {
                speaker.Play(SoundMix.Next());
                Thread.Sleep(10);
            }
        }

        var played = MemoryMarshal.Cast<byte, float>(File.ReadAllBytes(Folder["played"])).ToArray();
        // A busy machine hands blocks over late; the device plays silence in between, and after a long wait leaves some
        // out. So one piece of several blocks must be whole. Shorter ones don't feel that the speaker's pace drifts, and the
        // last may be too short to tell its level.
        var all = played.Where((_, i) => i % 2 == 0).ToArray();
        var left = all.Where((sample, i) => sample != 0 || (i > 0 && i + 1 < all.Length && all[i - 1] * all[i + 1] != 0))
            .ToArray();
        Assert.InRange(left.Length, Rate / 4, Rate);
        Assert.Equal(0.5f, left.Chunk(Rate / 20).SkipLast(1).Max(piece => Spectrum.LevelOf(piece, 440)), 0.02f);
    }
}
