namespace Lumo.App;

/// <summary>The row of an official notice.</summary>
public record OfficialFeedData(OfficialData officialData, string time, int cellSize);
