namespace Orvin.Foundation.Log;

/// <summary>A logger passes its enabled level and all above; <see cref="None"/> passes nothing.</summary>
public enum LogLevel { Trace, Debug, Info, Warning, Error, Critical, None }
