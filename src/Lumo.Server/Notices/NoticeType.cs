namespace Lumo.Server.Notices;

/// <summary>Those from <see cref="FriendRequest"/> on have lists of their own.</summary>
internal enum NoticeType
{
    Follow = 1,
    Like,
    Comment,
    Mention,
    FriendRequest,
    Official,
    ForCollectors,

    /// <summary>Somebody has used the account's invitation code. It stands among the followers.</summary>
    Invited,
}
