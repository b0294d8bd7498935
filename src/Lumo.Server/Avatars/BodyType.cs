namespace Lumo.Server.Avatars;

internal enum BodyType { Female = 1, Male = 2 }
