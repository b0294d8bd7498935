namespace Lumo.App.Data;

/// <summary>
/// Everything the client knows about the signed-in account. Main thread only. No operation throws for a failure of the
/// server or the disk, and a reply that arrives after its user has signed out is dropped.
/// </summary>
public partial class DataManager : Singleton<DataManager>
{
    const int retryMax = 3;

    public UserInformation? userInfo;
    public UserBodyParameter? bodyParameter;

    /// <summary>The sign-in, sign-out, save or change of avatar that is running; they exclude each other.</summary>
    Operation? _running;

    /// <summary>
    /// Counts the times that the account was forgotten, so that whoever waited can tell whether it is still the same.
    /// </summary>
    int _generation;

    /// <summary>The last load of the account's data has ended, however.</summary>
    public bool ready { get; private set; }

    /// <summary>
    /// The last load of the account's data succeeded. A sign-out leaves it; <see cref="userInfo"/> tells who is there.
    /// </summary>
    public bool loggedIn { get; private set; }

    public bool loading => _running != null;

    /// <summary>The user has a name and an avatar, so nothing of the first steps is left to do.</summary>
    public bool IsComplete => userInfo is { name.Length: > 0 } && bodyParameter is { body.Length: > 0 };

    /// <summary>True when no sign-in, sign-out, save or change of avatar is running.</summary>
    public bool CheckLoading() => !loading;

    public bool Init()
    {
        ready = false;
        defaultItems.Clear();
        return true;
    }

    /// <summary>
    /// Takes a newer profile of the signed-in user and tells every view of that user. Anyone else's is ignored.
    /// </summary>
    public void TakeProfile(UserInformation profile)
    {
        if (LocalDataStore.Instance.GetString(LocalDataStore.UserIdKey) != $"{profile.id}") return;
        userInfo = profile;
        UserDataManager.Instance.UpdateData(UserDataForUpdate.From(profile));
    }

    /// <summary>Drops all that memory holds of the account. The stored token is not touched.</summary>
    internal void ForgetAccount()
    {
        _generation++;
        (userInfo, bodyParameter, _userRenameCardInfo) = (null, null, null);
        userOwnedItems.Clear();
        userCoin = userDiamond = userSparkle = userGachaCoin = 0;
        Replace(ref profileHead, null);
        Replace(ref profileHalf, null);
        UserDataManager.Instance.ForgetViewer();
        PostDataManager.Instance.ForgetViewer();
        CommentDataManager.Instance.ForgetViewer();
    }

    /// <summary>
    /// For what may be done although no answer has come, and is the same when it is done twice: sends it until it is
    /// answered, a few times at most. Of a server that is silent the user hears at once.
    /// </summary>
    public Task<ResultWithCodeAndData<T>> Deliver<T>(Func<Task<ResultWithCodeAndData<T>>> send)
    {
        var began = Clock.Real;
        return Retry(send, reply => reply.Ok || reply.IsRefused || Clock.Real - began >= HttpParam.DefaultTimeOut);
    }

    /// <summary>Asks until a reply is good, <see cref="retryMax"/> times at most, and answers the last reply.</summary>
    async Task<ResultWithCodeAndData<T>> Retry<T>(
        Func<Task<ResultWithCodeAndData<T>>> ask, Func<ResultWithCodeAndData<T>, bool> isGood)
    {
        var generation = _generation;
        var reply = await ask();
        for (var asked = 1; asked < retryMax && !isGood(reply) && generation == _generation; asked++)
        {
            reply = await ask();
        }

        return reply;
    }

    /// <summary>
    /// Keeps the manager busy while it lives. One that was cut off does not free the manager of its successor.
    /// </summary>
    sealed class Operation : IDisposable
    {
        readonly DataManager _owner;

        public Operation(DataManager owner) => (_owner, owner._running) = (owner, this);

        /// <summary>The account was cleared while this one waited.</summary>
        public bool CutOff => _owner._running != this;

        public void Dispose()
        {
            if (!CutOff) _owner._running = null;
        }
    }
}
