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
            Refill();
            if (_used + amount > most) return false;

            _used += amount;
            return true;
        }
    }

    /// <summary>
    /// Takes it, however little is left, and answers how long it takes until nothing is owed: never longer than until
    /// everything is there again, so that nobody pays for long for what others did in their name.
    /// </summary>
    public TimeSpan Spend(double amount)
    {
        lock (_taking)
        {
            Refill();
            _used = Math.Min(_used + amount, 2 * most);
            return TimeSpan.FromSeconds(Math.Max(0, _used - most) / perSecond);
        }
    }

    void Refill()
    {
        var now = clock.GetTimestamp();
        _used = Math.Max(0, _used - clock.GetElapsedTime(_since, now).TotalSeconds * perSecond);
        _since = now;
    }
}
