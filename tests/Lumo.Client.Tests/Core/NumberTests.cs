using Lumo.App;
using Utilities;

namespace Lumo.Client.Tests;

public class NumberTests
{
    [Theory]
    [InlineData(2.5f, 0, 2)]
    [InlineData(3.5f, 0, 4)]
    [InlineData(-2.5f, 0, -2)]
    [InlineData(-3.5f, 0, -4)]
    [InlineData(1.26f, 1, 1.3f)]
    public void Halves_round_to_even(float number, int places, float rounded) =>
        Assert.Equal(rounded, Global.RoundFun(number, places));

    [Fact]
    public void Split_integers_wrap_and_never_throw()
    {
        int[] borders = [int.MinValue, int.MinValue + 1, -7, -1, 0, 1, 1000, int.MaxValue];
        foreach (var a in borders)
        {
            foreach (var b in borders)
            {
                CInt x = a, y = b;
                var quotient = b switch { 0 => 0, -1 => -a, _ => a / b };
                Assert.Equal((a + b, a - b, a * b, quotient, a == b),
                    ((int)(x + y), (int)(x - b), (int)(a * y), (int)(x / y), x == b));
            }
        }

        Assert.True(new CInt(1000).Equals(new CInt(1000)) && !new CInt(1000).Equals(1000));
    }

    [Fact]
    public void Split_floats_give_back_the_very_same_value()
    {
        var random = new Random(1);
        float[] borders = [0, float.Epsilon, float.MaxValue, float.MinValue, float.NegativeInfinity, float.NaN];
        var values = Enumerable.Range(0, 50_000)
            .Select(_ => BitConverter.Int32BitsToSingle((int)random.NextInt64())).Concat(borders);
        Assert.DoesNotContain(values, value => !new CFloat(value).value().Equals(value));
        Assert.Equal((-2, float.PositiveInfinity), (new CFloat(-2.9f).ivalue(), (new CFloat(1) / 0).value()));
    }

    [Theory]
    [InlineData("1,234", 1234, false)]
    [InlineData("(5)", -5, false)]
    [InlineData("1.0", 1, false)]
    [InlineData(" 7 ", 7, true)]
    [InlineData("-2147483648", int.MinValue, true)]
    [InlineData("2147483648", null, false)]
    [InlineData("1.5", null, false)]
    [InlineData(null, null, false)]
    public void Trying_accepts_more_styles_than_plain_parsing(string? text, int? tried, bool plain)
    {
        Assert.Equal(tried, ParseTool.IntTryParse(text, out var value) ? value : null);
        Assert.Equal(plain, Record.Exception(() => ParseTool.IntParse(text!)) == null);
    }

    [Theory]
    [InlineData(0, "00")]
    [InlineData(127, "7F")]
    [InlineData(128, "8001")]
    [InlineData(300, "AC02")]
    [InlineData(16384, "808001")]
    [InlineData(268_435_455, "FFFFFF7F")]
    [InlineData(268_435_456, null)]
    [InlineData(-1, null)]
    public void Lengths_take_at_most_four_bytes(int value, string? hex)
    {
        if (hex == null) Assert.Throws<ArgumentOutOfRangeException>(() => MathUtility.Int2VarInt(value));
        else Assert.Equal(hex, Convert.ToHexString(MathUtility.Int2VarInt(value)));
    }

    [Fact]
    public void Geometry_holds_at_its_borders()
    {
        Assert.Equal((100, 150), (MathUtility.Map(15, 0, 10, 0, 100, true), MathUtility.Map(15, 0, 10, 0, 100)));
        Assert.Equal((5, 0), (MathUtility.PythagoreanTheorem(3, 4), MathUtility.PythagoreanTheorem(-3, 4)));
        Assert.Equal((4, 0), (MathUtility.PythagoreanTheorem(3, 5, true), MathUtility.PythagoreanTheorem(5, 5, true)));
        Vector3[] directions = [new(-2, 0, 0), new(1, 0.001f, 0), default];
        Assert.Equal([true, false, false], directions.Select(v => MathUtility.IsParallel(Vector3.UnitX, v)));
        Assert.Equal(-1, MathUtil.Rotate(Vector2.UnitX, 90).Y, 5);
        Assert.Equal(-1.23f, MathUtil.CutPrecision(-1.239f), 5);
    }

    [Fact]
    public void Digest_and_keystream_match_the_published_vectors()
    {
        Assert.True(MD5Checker.Check(
            new MemoryStream("abc"u8.ToArray()) { Position = 2 }, "900150983cd24fb0d6963f7d28e17f72"));
        var (text, key) = ("Plaintext"u8.ToArray(), RC4.getComplexKey("Key"));
        RC4.RC4Custom(text, key, 256, text.Length);
        Assert.Equal("BBF316E8D940AF0AD3", MD5Checker.ToHex(text, upperCase: true));
        Assert.Throws<ArgumentOutOfRangeException>(() => RC4.RC4Custom(text, key, 0, text.Length + 1));
    }
}
