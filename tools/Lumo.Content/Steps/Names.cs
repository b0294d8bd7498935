namespace Lumo.Content.Steps;

/// <summary>A name in both languages, as the backend's records hold it.</summary>
sealed record Names(string en, string zh);
