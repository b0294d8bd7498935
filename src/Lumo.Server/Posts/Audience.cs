namespace Lumo.Server.Posts;

/// <summary>Who may see a post. Friends are here those who follow each other.</summary>
internal enum Audience { Everybody, Friends, Author }
