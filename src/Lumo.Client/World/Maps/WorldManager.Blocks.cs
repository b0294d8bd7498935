using Com.Orvin.Protobuf.World;
using Lumo.App.Data;
using Lumo.App.Panel;
using Lumo.Character;

namespace Lumo.App.Produce;

// People of the same map whom the user blocks meanwhile.
public partial class WorldManager
{
    /// <summary>Whom the user has blocked while they were on the same map.</summary>
    readonly HashSet<long> _blocked = [];

    /// <summary>How many, as long as the user has not been told what that means here.</summary>
    int _hasBlockUserMessage;

    /// <summary>Somebody was blocked, of which the user is told when it is back on the map.</summary>
    public void RegisterBlockUserMessage(long userId)
    {
        if (!UserRoom.IsWorld) return;
        CharacterManager.Instance.GetController(userId).OrNull()?.FriendStatus = FriendStatus.Disabled;
        CharacterBubbleManager.Instance.ShutUp(userId);
        _blocked.Add(userId);
        _hasBlockUserMessage++;
    }

    public void RemoveBlockUserMessage(long userId)
    {
        if (!UserRoom.IsWorld) return;
        _blocked.Remove(userId);

        // The user may have been told already.
        _hasBlockUserMessage = Math.Max(_hasBlockUserMessage - 1, 0);
    }

    /// <summary>The user has blocked somebody who is still there.</summary>
    public bool HasBlocked(long userId) => _blocked.Contains(userId);

    public void CheckBlockUserMessage()
    {
        if (_hasBlockUserMessage < 1) return;
        _hasBlockUserMessage = 0;
        UIDialogManager.Instance.ShowDialogMessageBox(
            Locale.GetText(LocaleKey.WorldManager_CheckBlockUserMessage_ShowDialogMessageBox),
            Locale.GetText(LocaleKey.WorldManager_CheckBlockUserMessage_ShowDialogMessageBox1),
            Locale.GetText(LocaleKey.WorldManager_CheckBlockUserMessage_ShowDialogMessageBox2), null);
    }

    void ForgetBlocks()
    {
        _hasBlockUserMessage = 0;
        _blocked.Clear();
    }
}
