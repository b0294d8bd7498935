namespace Lumo.Engine;

/// <summary>All that can be heard, added up block by block. Who wants to change what sounds takes the gate.</summary>
static class SoundMix
{
    public const int Rate = 48000, Channels = 2, BlockFrames = 480, BlockSamples = BlockFrames * Channels;

    public const long BlockNanoseconds = 1_000_000_000L * BlockFrames / Rate;

    public static readonly Lock Gate = new();

    /// <summary>The ends of what was cut off; they go into the next block.</summary>
    public static readonly float[] Tail = new float[BlockSamples];

    static readonly float[] Mixed = new float[BlockSamples];
    static readonly List<Voice> Voices = [];
    static readonly List<SoundTap> Taps = [];
    static readonly List<Microphone> Microphones = [];

    static SoundMix() => Loop.OnReset(() =>
    {
        lock (Gate)
        {
            foreach (var microphone in Microphones.ToArray()) microphone.Close();
            Voices.Clear();
            Taps.Clear();
            Tail.AsSpan().Clear();
        }
    });

    /// <summary>Something sounds, or listens.</summary>
    public static bool Busy => Voices.Count + Taps.Count + Microphones.Count > 0;

    public static void Add(Voice voice)
    {
        lock (Gate)
        {
            if (!Voices.Contains(voice)) Voices.Add(voice);
            if (Voices.Exists(static each => each.Owner.Filter != null)) Voices.Sort(InSiblingOrder);
        }

        SoundPace.Wake();
    }

    public static void Add(SoundTap tap)
    {
        lock (Gate) Taps.Add(tap);
        SoundPace.Wake();
    }

    public static void Remove(SoundTap tap)
    {
        lock (Gate) Taps.Remove(tap);
    }

    public static void Add(Microphone microphone)
    {
        lock (Gate) Microphones.Add(microphone);
        SoundPace.Wake();
    }

    /// <summary>False when it was gone already.</summary>
    public static bool Remove(Microphone microphone)
    {
        lock (Gate) return Microphones.Remove(microphone);
    }

    /// <summary>The next block, good until the one after it.</summary>
    public static float[] Next()
    {
        lock (Gate)
        {
            Tail.CopyTo(Mixed, 0);
            Tail.AsSpan().Clear();
            for (var i = 0; i < Voices.Count; i++)
            {
                if (!Voices[i].AddTo(Mixed)) Voices.RemoveAt(i--);
            }

            foreach (ref var sample in Mixed.AsSpan()) sample = Math.Clamp(sample, -1, 1);
            for (var i = 0; i < Microphones.Count; i++) Microphones[i].Listen();
            for (var i = 0; i < Taps.Count; i++) Taps[i].Hear(Mixed);
        }

        return Mixed;
    }

    static int InSiblingOrder(Voice a, Voice b) => PlaceOf(a).CompareTo(PlaceOf(b));

    static (int Parent, int Sibling) PlaceOf(Voice voice)
    {
        var node = voice.Owner.Node;
        return (node.Parent.OrNull()?.Id ?? 0, node.SiblingIndex);
    }
}
