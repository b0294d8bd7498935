/*
 * Holds one user's profile and relation to the signed-in user for every view that shows them.
 * UserDataManager makes the record and passes each partial update to the inherited UpdateData,
 * which runs Merge under the record's lock and then calls the subscribers once if either half of
 * the merge answered true. The properties only read, so changes come in through updates.
 */
using Com.Orvin.Protobuf.World;

namespace Lumo.App.Data;

/// <summary>The one record of a user. The members about relations are those towards the signed-in user.</summary>
public class UserDataSingleInstanced(long id) : SingleInstancedData<UserDataSingleInstanced, UserDataForUpdate>
{
    long _id = id, _blockId;
    string? _name, _birthday, _intro, _email, _area, _avatar, _cover;
    /// <summary>
    /// Numbers start at 0 here, not at -1, so a 0 may also mean that no update has given the number
    /// yet. A first update that gives 0 is no change.
    /// </summary>
    int _gender, _streamCount, _followerCount, _followingCount, _friendsCount, _onlineStatus;
    int _isFollowing, _friendshipLevel, _friendshipScore, _friendApplyStatus, _userBlockStatus;
    bool _canInvite, _inBlockList;
    FriendStatus _friendStatus;

    public long id => _id;
    public string? name => _name;
    public string? birthday => _birthday;
    public string? intro => _intro;
    public string? email => _email;
    public string? area => _area;
    public string? avatar => _avatar;
    public string? cover => _cover;
    public int gender => _gender;
    public int streamCount => _streamCount;
    public int followerCount => _followerCount;
    public int followingCount => _followingCount;
    public int friendsCount => _friendsCount;
    public int onlineStatus => _onlineStatus;
    public int isFollowing => _isFollowing;
    public int friendshipLevel => _friendshipLevel;
    public int friendshipScore => _friendshipScore;
    public int friendApplyStatus => _friendApplyStatus;
    public int userBlockStatus => _userBlockStatus;
    public long blockId => _blockId;
    public bool canInvite => _canInvite;
    public FriendStatus friendStatus => _friendStatus;

    /// <summary>Has no "not given": every update sets it.</summary>
    public bool inBlockList => _inBlockList;

    /// <summary>
    /// The single | matters here and in both halves: it evaluates both sides, while || would stop
    /// at the first change and leave the remaining fields unmerged.
    /// </summary>
    protected override bool Merge(UserDataForUpdate update) => MergeProfile(update) | MergeRelation(update);

    /// <summary>
    /// The intro has its own test because a user may clear it: null is "not given", but an empty
    /// text replaces the old one. The other texts go through Take, which ignores an empty text, so
    /// they can be replaced but not emptied.
    /// </summary>
    bool MergeProfile(UserDataForUpdate update) =>
        TakeOnce(ref _id, update.id)
        | (update.intro != null && Set(ref _intro, update.intro))
        | Take(ref _name, update.name)
        | Take(ref _avatar, update.avatar)
        | Take(ref _cover, update.cover)
        | Take(ref _area, update.area)
        | Take(ref _birthday, update.birthday)
        | Take(ref _email, update.email)
        | Take(ref _gender, update.gender)
        | Take(ref _streamCount, update.streamCount)
        | Take(ref _followerCount, update.followerCount)
        | Take(ref _followingCount, update.followingCount)
        | Take(ref _friendsCount, update.friendsCount)
        | Take(ref _onlineStatus, update.onlineStatus);

    bool MergeRelation(UserDataForUpdate update)
    {
        // Whether an invitation is possible is news each time it is given; the friend status by itself never is.
        var invitationGiven = update.canInvite >= 0;
        if (invitationGiven) _canInvite = update.canInvite != 0;

        // A changed level also decides the friend status: from 0 to 2 gives Enable, from 2 to 0
        // gives Disabled. The same level again, or a negative one, leaves the status alone.
        var levelChanged = Take(ref _friendshipLevel, update.friendshipLevel);
        if (levelChanged) _friendStatus = _friendshipLevel > 0 ? FriendStatus.Enable : FriendStatus.Disabled;
        // Must come after the level, so that a status given in the update wins over the derived
        // one.
        _friendStatus = update.friendStatus ?? _friendStatus;

        return invitationGiven | levelChanged
            | Set(ref _inBlockList, update.inBlockList)
            | Take(ref _isFollowing, update.isFollowing)
            | Take(ref _friendshipScore, update.friendshipScore)
            | Take(ref _friendApplyStatus, update.friendApplyStatus)
            | Take(ref _blockId, update.blockId)
            | Take(ref _userBlockStatus, update.userBlockStatus);
    }
}
