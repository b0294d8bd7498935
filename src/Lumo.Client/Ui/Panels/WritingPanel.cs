namespace Lumo.App.Panel;

/// <summary>A page on which the user writes what is kept only once it is sent. Whoever leaves before that is asked.</summary>
public abstract class WritingPanel : BasePanel
{
    /// <summary>Whether something would be lost.</summary>
    protected abstract bool HasWords { get; }

    public override bool CanPopPanel()
    {
        if (!HasWords) return true;
        Leave().Forget();
        return false;
    }

    public override async Task<bool> MayLeave() => !HasWords || await Dialogs.Ask("Common/leaveUnsent");

    /// <summary>What was written has been sent, or is given up.</summary>
    protected void Done()
    {
        if (Panels.GetCurrentPanel() == this) Panels.EndPanel();
    }

    async Task Leave()
    {
        if (await MayLeave()) Done();
    }
}
