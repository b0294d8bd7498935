namespace Lumo.App;

/// <summary>
/// Of several wishes for one place, such as the stage, the newest holds. What was loaded for an older one must be given back.
/// </summary>
sealed class NewestWish
{
    CancellationTokenSource _newest = new();
    string? _address;

    /// <summary>Cancelled as soon as another address is wanted, or nothing.</summary>
    public CancellationToken For(string address)
    {
        if (address != _address) Drop();
        _address = address;
        return _newest.Token;
    }

    /// <summary>Nothing is wanted any more.</summary>
    public void Drop()
    {
        _newest.Cancel();
        (_newest, _address) = (new(), null);
    }
}
