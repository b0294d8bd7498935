namespace Lumo.Engine;

/// <summary>Something in a place that is seen or left out as a whole.</summary>
/// <param name="Model">One copy of the model that numbers it; for a person, their group.</param>
/// <param name="Number">0 is no thing: ground and sky, which always stay.</param>
readonly record struct Thing(int Model, int Number);
