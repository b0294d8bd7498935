namespace Lumo;

/// <summary>A film that has just been recorded.</summary>
/// <param name="clip">Its sound; none when it has none.</param>
/// <param name="publishData">The work.</param>
public sealed record ProducePreviewData(SoundClip? clip, ProducePublishData publishData);
