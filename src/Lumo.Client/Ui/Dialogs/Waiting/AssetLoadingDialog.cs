namespace Lumo.App.Panel;

/// <summary>Says what is being loaded, with the progress of its assets.</summary>
public class AssetLoadingDialog : WaitingMask
{
    public DialogLoading dialogLoading;

    /// <summary>Fades the ring with its glow, whose own colour is always breathing.</summary>
    public UiGroup ringGroup;

    public void InitDialog(
        LoadingDialogInfo? loadingInfo, string title, string content, string[]? buttonTexts, int defaultButton = 0)
    {
        dialogLoading.SetLoadingInfo(loadingInfo);
        Show(content);
    }

    protected override void SetOpacity(float value)
    {
        base.SetOpacity(value);
        ringGroup.Alpha = value;
    }
}
