namespace Lumo.Character;

/// <summary>How the slots of a camera sample are exchanged: slot i of the result takes slot table[i].</summary>
public static class LumoFaceCaptureUtils
{
    public static readonly IReadOnlyList<int> mirrorFace =
        [0, 1, 2, 3, 10, 11, 12, 13, 8, 9, 4, 5, 6, 7, .. Enumerable.Range(14, 42)];

    public static readonly IReadOnlyList<int> selfieFace =
    [
        1, 0, 3, 2, 7, 6, 13, 12, 9, 8, 5, 4, 11, 10, 15, 14, 16, 18, 17, 19, 22, 21, 20, 24, 23, 26, 25, 28,
        27, 30, 29, 32, 31, 33, 34, 35, 36, 37, 38, 39, 40, 41, 42, 43, 45, 44, 46, 49, 48, 47, 52, 51, 50, 55, 54, 53,
    ];

    public static int GetMirroredIndex(int slot) => mirrorFace[slot];

    public static int GetFlipIndex(int slot) => selfieFace[slot];
}
