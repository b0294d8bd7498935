namespace Lumo.App.Panel;

/// <summary>Says what is being loaded, with the progress of its assets.</summary>
public class AssetLoadingDialog : WaitingMask
{
    public DialogLoading dialogLoading;

    public void InitDialog(LoadingDialogInfo? loadingInfo, string title, string content, string[]? buttonTexts, int defaultButton = 0)
    {
        dialogLoading.SetLoadingInfo(loadingInfo);
        Show(content);
    }
}
