namespace Lumo.Server.Money;

/// <summary>What an account gets at one time.</summary>
/// <param name="Items">Numbers of parts and patterns.</param>
internal sealed record Gift(int[] Items, int Coin = 0, int Diamond = 0);
