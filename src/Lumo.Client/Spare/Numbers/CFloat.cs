/*
 * Keeps a float as two random parts that add up to it, so the number itself does not lie in a
 * field. Operators rejoin the parts through value(), calculate in plain floats, and the implicit
 * conversion splits the result anew with another random share. With a share of 0.75, 8 is held as
 * 6 and 2.
 */
namespace Lumo;

/// <summary>The single-precision twin of <see cref="CInt"/>.</summary>
public readonly struct CFloat
{
    readonly float _val1, _val2;

    /// <summary>
    /// NaN and infinities go whole into the second part, since a share of them could not be
    /// subtracted back.
    /// </summary>
    public CFloat(float value)
    {
        // Two floats within a factor of two subtract exactly, so the parts add up to the very same value.
        _val1 = float.IsFinite(value) ? value * (0.5f + Random.Shared.NextSingle() / 2) : 0;
        _val2 = value - _val1;
    }

    public static implicit operator CFloat(float value) => new(value);

    public static implicit operator float(CFloat number) => number.value();

    public static CFloat operator +(CFloat a, CFloat b) => a.value() + b.value();

    public static CFloat operator -(CFloat a, CFloat b) => a.value() - b.value();

    public static CFloat operator *(CFloat a, CFloat b) => a.value() * b.value();

    public static CFloat operator /(CFloat a, CFloat b) => a.value() / b.value();

    public static CFloat operator ++(CFloat a) => a.value() + 1;

    public static CFloat operator --(CFloat a) => a.value() - 1;

    public static bool operator ==(CFloat a, CFloat b) => a.value() == b.value();

    public static bool operator !=(CFloat a, CFloat b) => a.value() != b.value();

    public float value() => _val1 + _val2;

    public int ivalue() => (int)value();

    /// <summary>
    /// Unlike ==, this finds NaN equal to NaN, in keeping with the hash code.
    /// </summary>
    public override bool Equals(object? obj) => obj is CFloat other && value().Equals(other.value());

    public override int GetHashCode() => value().GetHashCode();

    public override string ToString() => value().ToString();
}
