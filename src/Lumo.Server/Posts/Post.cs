namespace Lumo.Server.Posts;

/// <summary>A post as one asker sees it. The author's flat fields are what the following feed reads.</summary>
internal sealed record Post(
    long Id, string Word, int Type, string Stream, string Thumbnail, int ViewCount, int StarCount, int CommentCount,
    int ShareCount, string CreateTime, string UpdateTime, int IsStar, int Visible, int Status, object User,
    long UserId, string Avatar, string Name, int Gender, int IsFollowing);
