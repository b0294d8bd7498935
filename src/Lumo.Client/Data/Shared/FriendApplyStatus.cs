namespace Lumo.App.Data;

/// <summary>What <see cref="UserDataSingleInstanced.friendApplyStatus"/> says, which stands as a number in all records.</summary>
public static class FriendApplyStatus
{
    public const int None = 0, Requested = 1, Friends = 2;
}
