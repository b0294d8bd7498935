using Com.Orvin.Protobuf.World;

namespace Lumo.Server.World;

/// <summary>Where in the world somebody is.</summary>
internal interface IWorldPlace
{
    /// <summary>The map and the room, for a client that has come back.</summary>
    GetUserWorldInfoResp Describe();

    /// <summary>The connection is lost, and the place stays.</summary>
    void Pause();

    /// <summary>Frees what the person held and tells those who stay.</summary>
    void Leave(PlayerChangeReason reason);
}
