using Lumo.App.Data;

namespace Lumo.App.Notice;

/// <summary>The row of a friend request.</summary>
public record FriendRequestFeedData(FriendRequestData request, UserDataSingleInstanced userDataSingleInstanced,
    string time);
