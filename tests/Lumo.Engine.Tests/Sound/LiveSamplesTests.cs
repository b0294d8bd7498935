namespace Lumo.Engine.Tests.Sound;

/// <summary>
/// Somebody speaks, and each sample says when it was spoken; so what is heard tells how late it is. Time is made up.
/// </summary>
public class LiveSamplesTests
{
    const double Packet = 0.01, Block = (double)SoundMix.BlockFrames / SoundMix.Rate;

    /// <param name="seconds">How long somebody speaks.</param>
    /// <param name="drift">By how much the other clock is faster.</param>
    /// <param name="jitter">How much longer than others a packet may take.</param>
    /// <param name="stall">Once a minute nothing comes for so long, and then everything at once.</param>
    /// <param name="mostGaps">Seconds of silence.</param>
    [Theory]
    [InlineData(3600, 0.0003, 0.012, 0, 0.1)]
    [InlineData(300, -0.0005, 0.012, 0, 0.1)]
    [InlineData(300, 0.0001, 0.005, 0.12, 2)]
    [InlineData(300, 0.0001, 0.005, 0.5, 7)]
    public void A_voice_is_heard_as_soon_after_an_hour_as_at_the_beginning(
        int seconds, double drift, double jitter, double stall, double mostGaps)
    {
        var live = new LiveSamples(1, SoundMix.Rate);
        var (random, block, packet) = (new Random(7), new float[SoundMix.BlockSamples], new float[(int)(Packet * SoundMix.Rate)]);
        var (sent, arrives, gaps, late) = (0L, Packet, 0, new List<double>());
        for (var now = 0.0; now < seconds; now += Block)
        {
            for (; arrives <= now; arrives = NextArrival())
            {
                for (var i = 0; i < packet.Length; i++) packet[i] = 0.25f + (float)(SpokenAt(sent++) % 1 / 2);
                live.Feed(packet);
            }

            Array.Clear(block);
            live.Take(block);
            if (now < 1) continue;
            if (block[0] == 0) gaps++;
            if (block[0] >= 0.25f && Math.Abs(block[2] - block[0]) < 0.0001f)
                late.Add((now - (block[0] - 0.25) * 2 + 1) % 1);
        }

        Assert.InRange(gaps * Block, 0, mostGaps);
        Assert.InRange(late.Average(), 0.02, 0.06);
        Assert.InRange(late.Order().ElementAt(late.Count * 99 / 100), 0.02, 0.15);
        Assert.InRange(late[^1], 0.02, 0.07);

        double SpokenAt(long sample) => sample / (SoundMix.Rate * (1 + drift));

        double NextArrival()
        {
            var ready = SpokenAt(sent + packet.Length);
            if (ready % 60 is > 30 and var second && second < 30 + stall) return ready - second + 30 + stall;
            return Math.Max(arrives, ready + random.NextDouble() * jitter);
        }
    }
}
