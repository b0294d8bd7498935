namespace Lumo;

/// <summary>
/// A whole number held as two random parts, so that a balance cannot be found in memory by its value. Wraps at 32 bits.
/// </summary>
public readonly struct CInt
{
    readonly int _val1, _val2;

    public CInt(int value)
    {
        var reach = Math.Abs((long)value);
        _val1 = (int)Random.Shared.NextInt64(-reach, reach);
        _val2 = value - _val1;
    }

    public static implicit operator CInt(int value) => new(value);

    public static implicit operator int(CInt number) => number.value();

    public static CInt operator +(CInt a, CInt b) => a.value() + b.value();

    public static CInt operator -(CInt a, CInt b) => a.value() - b.value();

    public static CInt operator *(CInt a, CInt b) => a.value() * b.value();

    /// <summary>Never throws: a zero divisor gives 0.</summary>
    public static CInt operator /(CInt a, CInt b) => b.value() == 0 ? 0 : (int)((long)a.value() / b.value());

    public static CInt operator ++(CInt a) => a.value() + 1;

    public static CInt operator --(CInt a) => a.value() - 1;

    public static bool operator ==(CInt a, CInt b) => a.value() == b.value();

    public static bool operator !=(CInt a, CInt b) => a.value() != b.value();

    public int value() => _val1 + _val2;

    public float fvalue() => value();

    public override bool Equals(object? obj) => obj is CInt other && this == other;

    public override int GetHashCode() => value().GetHashCode();

    public override string ToString() => value().ToString();
}
