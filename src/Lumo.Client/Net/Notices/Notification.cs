namespace Lumo.App;

/// <summary>A named notice. <paramref name="Type"/> is what the filters of handlers are compared with.</summary>
public record Notification(string Name, object? Body = null, object? Type = null);
