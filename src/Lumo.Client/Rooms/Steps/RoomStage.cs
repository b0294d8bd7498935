namespace Lumo.App;

/// <summary>How a step takes what happens in a room of several players. On its own it does nothing.</summary>
public abstract class RoomStage
{
    /// <summary>The room has come to this step, from either side.</summary>
    public virtual void OnEntered()
    {
    }

    public virtual void OnPlayerLeft(long id, bool showToast)
    {
    }

    /// <param name="id">Who leads now.</param>
    /// <param name="lastId">Who did before.</param>
    public virtual void OnMasterClientSwitched(long id, long lastId)
    {
    }

    /// <summary>The user, or somebody else, has walked or been placed elsewhere.</summary>
    public virtual void OnPlayerMoved(bool isUser)
    {
    }

    public virtual void OnDisconnect()
    {
    }
}

public class DefaultStage : RoomStage;

/// <summary>While something is shot.</summary>
public class ProduceStage : RoomStage;

/// <summary>While several players look at what they have shot.</summary>
public class PreviewStage : RoomStage;

/// <summary>While the user looks at the work and publishes it.</summary>
public class FinishStage : RoomStage;
