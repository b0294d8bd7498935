namespace Lumo.App.Panel;

/// <summary>The assets whose progress a loading ring follows.</summary>
public class LoadingDialogInfo
{
    public string[] assets = [];
}

/// <summary>A ring that fills while named assets load, and spins otherwise.</summary>
public partial class DialogLoading : BaseDialog
{
    const float IdleFill = 0.436f, FinishedFill = 0.467f;

    public Image loadingImage;
    public LumoUIAnimation breathImage, uiRotate;

    readonly List<string> loadingAssets = [];
    LoadingDialogInfo? loadingDialogInfo;
    float progress;
    int loadedCount;

    public override void InitDialog(string title, string content, string[] buttonTexts, int defaultButton = 0)
    {
    }

    public void SetLoadingInfo(LoadingDialogInfo? loadingInfo)
    {
        uiRotate.StopRotate();
        breathImage.StopBreath(now: true);
        StopListening();
        loadingAssets.Clear();
        (loadingDialogInfo, loadedCount, progress) = (loadingInfo, 0, 0);
        if (loadingInfo == null)
        {
            Spin(IdleFill);
            return;
        }

        loadingAssets.AddRange(loadingInfo.assets);
        StartListening();
        breathImage.StartBreath();
        loadingImage.FillAmount = 0;
        loadingImage.Node.LocalRotation = Quaternion.Identity;
    }

    protected override void OnDestroyed() => StopListening();

    void OnAssetLoading(string assetName, float share)
    {
        if (!loadingAssets.Contains(assetName)) return;
        if (share >= 0)
            loadingImage.FillAmount = progress = (loadedCount + Math.Min(share, 1)) / loadingDialogInfo!.assets.Length;
        if (progress < 1) return;
        breathImage.StopBreath(now: false);
        Spin(FinishedFill);
    }

    void OnFinishAssetLoad(string assetName, bool success)
    {
        if (loadingAssets.Remove(assetName)) loadedCount++;
    }

    // Whoever loads the assets calls the two methods above.
    partial void StartListening();

    partial void StopListening();

    void Spin(float fill)
    {
        loadingImage.FillAmount = fill;
        uiRotate.StartRotate();
    }
}
