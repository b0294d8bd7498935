namespace Lumo.Server.Posts;

internal enum PostType { Photo = 1, Video }
