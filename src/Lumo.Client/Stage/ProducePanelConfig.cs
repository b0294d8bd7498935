namespace Lumo;

/// <summary>The kinds of things that a mode of shooting offers.</summary>
public sealed record SubOptionConfig(params string[] subOptions);

/// <summary>What each mode of shooting offers.</summary>
public sealed class ProducePanelConfig
{
    public string[] mainOptions { get; } = ["photo", "shortvideo", "advanced"];

    public SubOptionConfig photoOptions { get; } = new("background", "actions", "effect");

    public SubOptionConfig videoOptions { get; } = new("background", "actions", "camera", "effect", "music");

    public SubOptionConfig advanceOptions { get; } = new("background", "actions", "camera", "effect", "music");

    public bool Offers(ProduceMode mode, string option) => (mode switch
    {
        ProduceMode.photo => photoOptions,
        ProduceMode.advance => advanceOptions,
        _ => videoOptions
    }).subOptions.Contains(option);
}
