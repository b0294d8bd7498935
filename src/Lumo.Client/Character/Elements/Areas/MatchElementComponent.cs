using Com.Orvin.Protobuf.World;
using Lumo.App.Produce;

namespace Lumo.World.Element;

/// <summary>Tells the server who stands here. Nothing shows of it.</summary>
public class MatchElementComponent : OwnAvatarArea
{
    /// <summary>Who only passes is not told; nor is a server that refuses asked in every frame.</summary>
    const float DelaySeconds = 1;

    bool _inside, _told, _asking;
    float _since;

    public override void OnDestoryElement()
    {
        WorldManager.Instance.RegisterMatchArea(Id, UserElementStatus.Release);
        base.OnDestoryElement();
    }

    protected override void Entered() => (_inside, _since) = (true, 0);

    protected override void Left() => (_inside, _since) = (false, 0);

    protected override void OnFrame()
    {
        if (!ElementActive || _inside == _told || _asking || (_since += Clock.Delta) < DelaySeconds) return;
        Tell(_inside).Forget();
    }

    async Task Tell(bool inside)
    {
        (_asking, _since) = (true, 0);
        var status = inside ? UserElementStatus.Use : UserElementStatus.Release;
        if (await LumoNetworkManager.Instance.InteractMatchArea(Id, status)) _told = inside;
        _asking = false;
    }
}
