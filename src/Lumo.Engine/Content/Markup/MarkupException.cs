namespace Lumo.Engine;

/// <summary>Something in a content file cannot be understood. Whoever catches it knows the place.</summary>
internal sealed class MarkupException(string message) : Exception(message);
