using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.App.Produce;
using Lumo.Character;

namespace Lumo.App;

/// <summary>
/// The one way on which somebody is called away from whatever they do, by an invitation or by their team's leader.
/// </summary>
static class Departure
{
    static Departure() => Loop.OnReset(static () => IsUnderWay = false);

    /// <summary>The user answers whether to go, or goes.</summary>
    public static bool IsUnderWay { get; private set; }

    static RoomManager Rooms => RoomManager.Instance;

    static UIDialogManager Dialogs => UIDialogManager.Instance;

    /// <summary>
    /// The user stands somewhere, and waits for nothing, such as another avatar, or a work that is being published.
    /// </summary>
    static bool HasArrived => !Dialogs.IsLoading && !UIPanelManager.Instance.PanelChanging && MessageQueue.Instance.IsIdle
        && (WorldManager.Instance.MapId == 0 || Rooms.IsWorld);

    /// <summary>
    /// One call after another, and none before the user has arrived. Who shoots with others stays with them, and so does who
    /// wants to go on with unsaved work.
    /// </summary>
    /// <param name="question">Title, text and buttons of <see cref="UnsavedEdits.MayLeave"/>.</param>
    /// <param name="go">
    /// Looks up the target, which may have gone while the user answered, and leads there. When that fails it says why, and
    /// answers false.
    /// </param>
    /// <returns>False when the user stays without having asked there, which who waits there should hear.</returns>
    public static async Task<bool> To(string[] question, Func<Task<bool>> go)
    {
        await Arrival();
        if (DataManager.Instance.userInfo == null) return true;
        if (Rooms.IsWithOthers)
        {
            Rooms.ToastRoomException();
            return false;
        }

        var hasLeft = false;
        var openDialogs = Dialogs.SetAside();
        IsUnderWay = true;
        try
        {
            if (!await UnsavedEdits.MayLeave(question) || !await UIPanelManager.Instance.MayLeave()) return false;
            if (Rooms.FreedomShootRoom is { } empty) await empty.GiveUp();
            hasLeft = await go();
            return true;
        }
        finally
        {
            IsUnderWay = false;

            // What was asked here concerns nobody elsewhere.
            if (hasLeft) Dialogs.CloseDialogs(openDialogs);
            else Dialogs.BringBack(openDialogs);
        }
    }

    /// <summary>Also ends with the sign-in.</summary>
    public static Task Arrival() =>
        Wait.Until(() => DataManager.Instance.userInfo == null || (!IsUnderWay && HasArrived));
}
