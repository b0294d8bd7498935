/*
 * Shows loading progress as a ring fed by two callbacks. SetLoadingInfo starts a fresh run:
 * without info the ring only spins, with it OnAssetLoading fills the ring and OnFinishAssetLoad
 * counts names off. Both rely on the list of pending names and the loaded count.
 */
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

    readonly List<string> _loadingAssets = [];
    LoadingDialogInfo? _loadingDialogInfo;
    float _progress;
    int _loadedCount;

    public override void InitDialog(string title, string content, string[] buttonTexts, int defaultButton = 0)
    {
    }

    public void SetLoadingInfo(LoadingDialogInfo? loadingInfo)
    {
        uiRotate.StopRotate();
        breathImage.StopBreath(now: true);
        StopListening();
        _loadingAssets.Clear();
        (_loadingDialogInfo, _loadedCount, _progress) = (loadingInfo, 0, 0);
        if (loadingInfo == null)
        {
            Spin(IdleFill);
            return;
        }

        _loadingAssets.AddRange(loadingInfo.assets);
        StartListening();
        breathImage.StartBreath();
        loadingImage.FillAmount = 0;
        loadingImage.Node.LocalRotation = Quaternion.Identity;
    }

    protected override void OnDestroyed() => StopListening();

    void OnAssetLoading(string assetName, float share)
    {
        // Names that are not pending stop here, which also keeps an empty asset list from reaching
        // the division below.
        if (!_loadingAssets.Contains(assetName)) return;
        // With four assets, one finished and another at 0.5, the fill is (1 + 0.5) / 4 = 0.375. A
        // negative share leaves it unchanged.
        if (share >= 0)
            loadingImage.FillAmount = _progress =
                (_loadedCount + Math.Min(share, 1)) / _loadingDialogInfo!.assets.Length;
        if (_progress < 1) return;
        breathImage.StopBreath(now: false);
        Spin(FinishedFill);
    }

    void OnFinishAssetLoad(string assetName, bool success)
    {
        // Failures count like successes, and a name listed once counts once however often it is
        // reported.
        if (_loadingAssets.Remove(assetName)) _loadedCount++;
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
