namespace Lumo.Engine;

/// <summary>The course of one value of a component.</summary>
/// <param name="Returns">The value goes back to 0 when no playing clip has a curve for it; else it stays.</param>
/// <param name="Assets">
/// For a member that holds an asset, such as a sprite: the curve gives an index into these.
/// </param>
sealed record ClipCurve(CurveTarget Target, Curve Curve, bool Returns, EngineObject[]? Assets = null);
