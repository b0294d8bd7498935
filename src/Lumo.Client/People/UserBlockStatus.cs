namespace Lumo.App.User;

/// <summary>Who has blocked whom, seen from the signed-in user.</summary>
[Flags]
public enum UserBlockStatus { NoBlock, Blocked, BeBlocked, BlockEachOther }
