namespace Lumo.Engine;

/// <summary>A component that the engine itself moves on, in one of the phases between the hooks.</summary>
interface IFramePart
{
    void Advance(float seconds);
}
