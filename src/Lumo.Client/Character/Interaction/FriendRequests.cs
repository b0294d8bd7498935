namespace Lumo.Interaction;

public enum FriendAnswer { Default, Accept, Cancel, TimeOut }

/// <summary>Tells whoever shows a friend request what has become of it.</summary>
public static class FriendRequests
{
    static FriendRequests() => Loop.OnReset(() => Answered = null);

    public static event Action<FriendAnswer>? Answered;

    public static void Answer(FriendAnswer answer) => Answered?.Invoke(answer);
}
