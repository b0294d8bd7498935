namespace Lumo.Server.People;

/// <summary>Of a friend request. Closed is withdrawn, or overtaken by a block.</summary>
internal enum RequestStatus { Open = 1, Accepted, Closed, Rejected }
