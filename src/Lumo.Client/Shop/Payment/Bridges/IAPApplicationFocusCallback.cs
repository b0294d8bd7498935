namespace Lumo.App.Payment;

/// <summary>Notices that the user has come back from a payment app, and stays.</summary>
public class IAPApplicationFocusCallback : Component
{
    Action? _callback;
    bool startCounter;
    float counter, maxTime;

    /// <summary>Calls once, when the user has been back for so many seconds.</summary>
    public static IAPApplicationFocusCallback Watch(Action callback, float maxTime)
    {
        var watcher = new SceneObject("payment").Add<IAPApplicationFocusCallback>();
        (watcher._callback, watcher.maxTime) = (callback, maxTime);
        return watcher;
    }

    /// <summary>Also called by a payment window inside the program, which takes no focus from it.</summary>
    public void HearFocus(bool hasFocus)
    {
        startCounter = hasFocus;
        if (!hasFocus) counter = 0;
    }

    public void Clear() => DestroyNow(Object);

    protected override void OnFocus(bool focused) => HearFocus(focused);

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
}
