namespace Lumo.Server.Residents;

/// <summary>Something that a resident has decided to do. Its subject is a post, a comment or a person.</summary>
internal enum Errand { LikePost = 1, CommentOnPost, NamePerson, LikeComment, AnswerComment, FollowBack, AnswerRequest }
