namespace Lumo.Server;

/// <summary>So much at once, and so much more with each second. From any thread.</summary>
internal sealed class Allowance(TimeProvider clock, double most, double perSecond)
{
    readonly Lock _taking = new();
    double _used;
    long _since = clock.GetTimestamp();

    /// <summary>False, and nothing is taken, when not so much is left.</summary>
    public bool Take(double amount = 1)
    {
        lock (_taking)
        {
            var now = clock.GetTimestamp();
            _used = Math.Max(0, _used - clock.GetElapsedTime(_since, now).TotalSeconds * perSecond);
            _since = now;
            if (_used + amount > most) return false;

            _used += amount;
            return true;
        }
    }
}
