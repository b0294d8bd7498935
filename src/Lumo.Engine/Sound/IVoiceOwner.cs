namespace Lumo.Engine;

/// <summary>Says how a <see cref="Voice"/> is to sound now. Asked on the sound thread.</summary>
interface IVoiceOwner
{
    bool Loop { get; }

    /// <summary>1: as loud as its clip.</summary>
    float Gain { get; }

    ISoundFilter? Filter { get; }

    /// <summary>Its place among the siblings decides when its filter has its turn.</summary>
    Node Node { get; }
}
