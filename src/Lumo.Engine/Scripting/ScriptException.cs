namespace Lumo.Engine;

/// <summary>A script cannot go on. Verbs throw it with the bare reason; the driver adds file and line.</summary>
public class ScriptException(string message, Exception? cause = null) : Exception(message, cause);
