using System.Globalization;

namespace Lumo;

/// <summary>Shows how far a recording is, and lets the user end it.</summary>
public class ProducePauseAndProgress : Component
{
    /// <summary>Shorter films make no sense.</summary>
    const float LeastSeconds = 1;

    public Label? secondText;
    public Image? fillA;

    /// <summary>None where a recording runs to its end.</summary>
    public Button? pauseButton;

    Action? _pauseCallback;
    float _currentSecond;

    /// <summary>Once a frame.</summary>
    /// <param name="callback">Runs once: when the user ends the recording, or when its time is up.</param>
    public void StartProgress(float currentSecond, float totalSecond, Action callback)
    {
        (_currentSecond, _pauseCallback) = (currentSecond, callback);
        if (currentSecond > totalSecond)
        {
            StopRecording();
            return;
        }

        fillA.OrNull()?.FillAmount = currentSecond / totalSecond;
        secondText.OrNull()?.Text = currentSecond.ToString("0.0s", CultureInfo.InvariantCulture);
    }

    public void StopRecording()
    {
        if (_currentSecond < LeastSeconds) return;
        var callback = _pauseCallback;
        StopProgress();
        fillA.OrNull()?.FillAmount = 0;
        callback?.Invoke();
    }

    public void StopProgress() => (_currentSecond, _pauseCallback) = (0, null);

    protected override void OnStarted() => pauseButton.OrNull()?.Clicked.Add(StopRecording);
}
