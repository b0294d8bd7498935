namespace Lumo.Server.Notices;

/// <summary>The last ones have lists of their own.</summary>
internal enum NoticeType { Follow = 1, Like, Comment, Mention, FriendRequest, Official, ForCollectors }
