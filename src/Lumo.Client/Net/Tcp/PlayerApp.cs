namespace Lumo.App.Net.TCP;

/// <summary>The facade of a socket player.</summary>
public sealed class PlayerApp(Player player) : AppFacade(player.playerName)
{
    public Player Player => player;
}
