using Lumo.Server.Money;

namespace Lumo.Server.Catalogue;

/// <summary>An action that an avatar plays, alone or with somebody.</summary>
/// <param name="ActionType">0 for one, 1 for two, 2 for two and lasting.</param>
/// <param name="Level">The friendship level that it needs.</param>
/// <param name="Score">What it adds to the friendship.</param>
/// <param name="Price">0 is free.</param>
/// <param name="Seconds">How long it takes to play once.</param>
internal sealed record Motion(
    int Id, string Asset, string List, Bilingual Name, int ActionType, bool AddFriend, int Level, int Score, int Price,
    Currency Currency, float Seconds)
{
    public bool IsForOne => ActionType == 0;
}
