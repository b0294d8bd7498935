namespace Lumo.App.Payment;

/// <summary>Notices that the user has come back from a payment app, and stays.</summary>
public class IAPApplicationFocusCallback : Component
{
    Action? _callback;
    bool _startCounter, _isPaying;
    float _counter, _maxTime;

    /// <summary>Calls once, when the user has been back for so many seconds.</summary>
    public static IAPApplicationFocusCallback Watch(Action callback, float maxTime)
    {
        var watcher = new SceneObject("payment").Add<IAPApplicationFocusCallback>();
        (watcher._callback, watcher._maxTime) = (callback, maxTime);
        return watcher;
    }

    /// <summary>
    /// For a payment window inside the program. It takes no focus from it, yet while it stands the user is away, whatever
    /// other windows they look at.
    /// </summary>
    public void HearPayment(bool isOpen)
    {
        _isPaying = isOpen;
        HearFocus(!isOpen);
    }

    public void Clear() => DestroyNow(Object);

    protected override void OnFocus(bool focused) => HearFocus(focused && !_isPaying);

    protected override void OnFrame()
    {
        if (!_startCounter) return;
        if (_counter > _maxTime)
        {
            _startCounter = false;
            _callback?.Invoke();
        }

        _counter += Clock.Delta;
    }

    void HearFocus(bool hasFocus)
    {
        _startCounter = hasFocus;
        if (!hasFocus) _counter = 0;
    }
}
