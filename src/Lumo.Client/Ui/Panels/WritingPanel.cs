namespace Lumo.App.Panel;

/// <summary>A page on which the user writes what is kept only once it is sent. Whoever leaves before that is asked.</summary>
public abstract class WritingPanel : BasePanel
{
    bool _mayGo;

    /// <summary>Whether something would be lost.</summary>
    protected abstract bool HasWords { get; }

    public override bool CanPopPanel()
    {
        if (_mayGo || !HasWords) return true;
        Leave().Forget();
        return false;
    }

    public override async Task<bool> MayLeave() =>
        _mayGo || !HasWords || (_mayGo = await Dialogs.Ask("Common/leaveUnsent"));

    /// <summary>What was written has been sent.</summary>
    protected void Done()
    {
        _mayGo = true;
        Close();
    }

    async Task Leave()
    {
        if (await MayLeave()) Close();
    }
}
