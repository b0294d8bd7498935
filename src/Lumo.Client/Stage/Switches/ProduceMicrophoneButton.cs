namespace Lumo.App;

/// <summary>Switches the user's voice on and off for the shoot.</summary>
public class ProduceMicrophoneButton : DeviceSwitch
{
    public Button microphoneButton;

    static ProduceStatusController Status => ProduceStatusController.Instance;

    protected override string Permission => "android.permission.RECORD_AUDIO";

    protected override string Refused =>
        LocaleKey.ProduceMicrophoneButton_PermissionCallbacks_PermissionDeniedAndDontAskAgain_Toast;

    protected override string AnalyticEvent => LumoAnalyticConsts.PRODUCE_MICROPHONE_COUNT;

    protected override string AnalyticName => "microphone";

    protected override bool InUse
    {
        get => Status.UseMicrophone;
        set => Status.UseMicrophone = value;
    }

    public void ToggleMicrophone() => Toggle(microphoneButton).Forget();

    /// <summary>Only tries it: it is opened again by whoever needs it.</summary>
    protected override Task<bool> Start(bool justGranted)
    {
        var microphone = Microphone.Open();
        microphone?.Close();
        if (microphone == null) Tell(LocaleKey.ProduceMicrophoneButton_ToggleMicrophone_Toast);
        return Task.FromResult(microphone != null);
    }

    protected override void OnStarted() => microphoneButton.Clicked.Add(ToggleMicrophone);
}
