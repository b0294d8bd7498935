namespace Lumo.App.Panel;

/// <summary>The picture of a button that opens a menu. It turns with the menu.</summary>
public sealed class SettingGear(Button button)
{
    const string Opening = "Base Layer.RetureSetting_Animation", Closing = "Base Layer.ReverseRetureSetting_Animation";

    readonly Animator _animator = button.Get<Animator>()!;

    public void Open()
    {
        _animator.Enabled = true;
        _animator.Play(Opening);
    }

    public void Close() => _animator.Play(Closing);

    /// <summary>Back at once.</summary>
    public void Reset()
    {
        _animator.Play(Opening);
        _animator.Tick(0);
        _animator.Enabled = false;
    }
}
