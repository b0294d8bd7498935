namespace Orvin.Foundation.Common;

public static partial class Utility
{
    /// <summary>One seeded generator, for one thread; upper bounds are never reached.</summary>
    public static class Random
    {
        static System.Random _random = new((int)DateTime.UtcNow.Ticks);

        public static void SetSeed(int seed) => _random = new System.Random(seed);

        public static int GetRandom() => _random.Next();

        public static int GetRandom(int maxValue) => _random.Next(maxValue);

        public static int GetRandom(int minValue, int maxValue) => _random.Next(minValue, maxValue);

        public static double GetRandomDouble() => _random.NextDouble();

        public static void GetRandomBytes(byte[] buffer) => _random.NextBytes(buffer);
    }
}
