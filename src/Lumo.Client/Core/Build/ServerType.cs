namespace Lumo.App.Net;

/// <summary>The region of a build.</summary>
public enum ServerType { CN, OverSea }
