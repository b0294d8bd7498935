using Lumo.Server.Data;

namespace Lumo.Server.People;

internal enum Deed
{
    /// <summary>Or be there on a new day.</summary>
    SignIn,

    Publish,
    Like,
    Comment,
    Follow,
    AskForFriendship,
    MakeFriend,

    /// <summary>The other person has used the account's invitation code.</summary>
    Invite,

    EnterWorld,
    ShootTogether,
}

/// <summary>What people do and others may answer or reward.</summary>
internal sealed class Deeds
{
    /// <summary>
    /// The account, and the id of the post, comment or person that the deed is about. Raised inside the transaction.
    /// </summary>
    public event Action<Sql, Deed, long, long>? Done;

    public void Note(Sql sql, Deed deed, long account, long subject) => Done?.Invoke(sql, deed, account, subject);
}
