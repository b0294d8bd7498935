namespace Lumo.App;

/// <summary>Switches the user's voice on and off for the shoot.</summary>
public class ProduceMicrophoneButton : DeviceSwitch
{
    public Button microphoneButton;

    protected override string Permission => "android.permission.RECORD_AUDIO";

    protected override string Refused =>
        LocaleKey.ProduceMicrophoneButton_PermissionCallbacks_PermissionDeniedAndDontAskAgain_Toast;

    protected override string AnalyticEvent => LumoAnalyticConsts.PRODUCE_MICROPHONE_COUNT;

    protected override string AnalyticName => "microphone";

    protected override bool InUse
    {
        get => ProduceStatusController.Instance.UseMicrophone;
        set => ProduceStatusController.Instance.UseMicrophone = value;
    }

    public void ToggleMicrophone() => Toggle(microphoneButton).Forget();

    protected override void OnStarted()
    {
        IsOn = InUse;
        microphoneButton.Clicked.Add(ToggleMicrophone);
    }
}
