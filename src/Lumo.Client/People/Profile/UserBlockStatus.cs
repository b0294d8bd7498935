namespace Lumo.App.User;

/// <summary>Who has blocked whom, seen from the signed-in user.</summary>
public enum UserBlockStatus { NoBlock, Blocked, BeBlocked, BlockEachOther }
