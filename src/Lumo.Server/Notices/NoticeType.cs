namespace Lumo.Server.Notices;

internal enum NoticeType { Follow = 1, Like, Comment, Mention }
