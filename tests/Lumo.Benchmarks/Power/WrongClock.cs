namespace Lumo.Benchmarks;

/// <summary>Hours off, as after another system on the same machine, or years, as with an empty battery.</summary>
sealed class WrongClock(Random random) : TimeProvider
{
    readonly TimeSpan _off = random.Next(2) == 0
        ? TimeSpan.FromHours(random.Next(-12, 13))
        : TimeSpan.FromDays(random.Next(-5000, 5001));

    public override DateTimeOffset GetUtcNow() => base.GetUtcNow() + _off;
}
