namespace Lumo.Content.Steps.Stage;

/// <summary>What a bundle holds, by the numbers that the pickers know.</summary>
enum LoadingType { PictureOrSky = 0, Shot = 2, Particles, Filter, TextSticker, PictureSticker, Scene = 9 }
