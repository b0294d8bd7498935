namespace Lumo.App.CreatePanel;

public class ProduceSecondCell : ProduceBaseCell
{
    public RawImageControl image;
    public RichLabel text;

    /// <summary>Stands for a picture that is not there yet.</summary>
    public Image downloadImg;

    public Image downloadingImg, selectBorderImg;

    /// <summary>Of the name. The first one marks a motion while the user puts motions together.</summary>
    public Color selectColor, deSelectColor;

    /// <summary>Counts the things that it has shown, so that no late picture of an earlier one appears.</summary>
    int _loadLevel;

    bool _isMarked;

    /// <summary>What it stands for is there now.</summary>
    bool IsThere => OnStage.Has(cellData!.assetData.assetType, cellData.assetData.assetAddress);

    public void Init(ProduceSettingData data, ProduceSecondBoxController box)
    {
        callback = box.callback;
        if (data != cellData)
        {
            (cellData, text.Text, image.Texture) = (data, data.assetData.assetName ?? "", null);
            downloadImg.Object.Active = true;
            downloadingImg.Object.Active = false;
            ShowPicture(++_loadLevel, box.Pictures.Get(data)).Forget();
        }

        SetSelected(IsThere);
    }

    public override void SetSelected(bool selected)
    {
        selectBorderImg.Object.Active = _isMarked = selected;
        var combined = UIPopupPanelManager.Instance.isActionCombine
            && cellData?.settingType == ProduceOptionType.actions;
        text.Color = selected && combined ? selectColor : deSelectColor;
    }

    public override void StartLoadAsset() => downloadingImg.Object.Active = true;

    public override void EndLoadAsset(bool successed)
    {
        base.EndLoadAsset(successed);
        downloadingImg.Object.Active = false;
    }

    protected override void OnFrame()
    {
        if (cellData != null && IsThere != _isMarked) SetSelected(IsThere);
    }

    async Task ShowPicture(int level, Task<Texture?> loading)
    {
        var picture = await loading;
        if (!this || level != _loadLevel || !picture) return;
        downloadImg.Object.Active = false;
        image.Texture = picture;
    }
}
