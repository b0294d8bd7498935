namespace Lumo.App.UI;

/// <summary>What a post cell is part of: a feed, a profile, or the list of mentions.</summary>
public enum PostType { Post, UserCenter, NoticeRemind }
