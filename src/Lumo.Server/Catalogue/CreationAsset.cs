namespace Lumo.Server.Catalogue;

/// <summary>Something to shoot with, such as a background.</summary>
/// <param name="LoadingType">Tells the client what the bundle holds.</param>
/// <param name="Weight">The strength of a filter; empty for the others.</param>
/// <param name="Thumbnail">A file of the picture host.</param>
internal sealed record CreationAsset(
    int Id, string Asset, string List, Bilingual Name, string Author, int LoadingType, string Weight, string Thumbnail);
