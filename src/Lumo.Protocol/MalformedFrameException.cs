namespace Lumo.Protocol;

/// <summary>A length prefix that never ends or names too much. Nothing after it can be read.</summary>
public sealed class MalformedFrameException(string message) : IOException(message);
