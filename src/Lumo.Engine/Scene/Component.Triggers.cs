namespace Lumo.Engine;

enum TriggerNews { Enter, Stay, Exit }

public abstract partial class Component
{
    internal void TellTrigger(Collider other, TriggerNews news)
    {
        if (news == TriggerNews.Enter) OnTriggerEnter(other);
        else if (news == TriggerNews.Stay) OnTriggerStay(other);
        else OnTriggerExit(other);
    }

    internal void TellTrigger(AreaCollider other, TriggerNews news)
    {
        if (news == TriggerNews.Enter) OnTriggerEnter(other);
        else if (news == TriggerNews.Stay) OnTriggerStay(other);
        else OnTriggerExit(other);
    }
}
