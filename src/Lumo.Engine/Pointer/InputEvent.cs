namespace Lumo.Engine;

enum InputEventKind { Finger, RightButton, MouseMoved, MouseLeft, Wheel, KeyDown, KeyUp, Text, Composition, NextFrame }

/// <summary>What the window, a test or a script hands to <see cref="Input"/>; places are virtual pixels.</summary>
readonly record struct InputEvent(InputEventKind Kind, Vector2 At = default)
{
    public TouchPhase Phase { get; init; }

    /// <summary>The finger, or the caret in a composition.</summary>
    public int Number { get; init; }

    public Vector2 Notches { get; init; }

    public Key Key { get; init; }

    public string Text { get; init; } = "";
}
