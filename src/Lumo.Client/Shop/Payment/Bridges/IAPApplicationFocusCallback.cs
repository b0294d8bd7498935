namespace Lumo.App.Payment;

/// <summary>Notices that the user has come back from a payment app, and stays.</summary>
public class IAPApplicationFocusCallback : Component
{
    Action? _callback;
    bool startCounter, _isPaying;
    float counter, maxTime;

    /// <summary>Calls once, when the user has been back for so many seconds.</summary>
    public static IAPApplicationFocusCallback Watch(Action callback, float maxTime)
    {
        var watcher = new SceneObject("payment").Add<IAPApplicationFocusCallback>();
        (watcher._callback, watcher.maxTime) = (callback, maxTime);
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
        if (!startCounter) return;
        if (counter > maxTime)
        {
            startCounter = false;
            _callback?.Invoke();
        }

        counter += Clock.Delta;
    }

    void HearFocus(bool hasFocus)
    {
        startCounter = hasFocus;
        if (!hasFocus) counter = 0;
    }
}
