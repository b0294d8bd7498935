using Lumo.App.Produce;

namespace Lumo.App.Panel;

/// <summary>The combinations that the user has made of motions, and the way to a new one.</summary>
public class ActionCombinePopupPanel : SheetPopupPanel
{
    public RectNode bottomPanel;

    /// <summary>Both begin a new one; the second while there is none.</summary>
    public Button addButton, initAddBtn;

    public UIScrollView cropClipScrollView;
    public int maxCropClipNumber = 20;

    /// <summary>How many there were when the last new one was begun.</summary>
    public int currentCropNumber { get; private set; }

    /// <summary>What the sheet over this one is about.</summary>
    internal CombinationRow? Opened { get; private set; }

    /// <summary>The open one, for the popups over it.</summary>
    internal static ActionCombinePopupPanel? Current =>
        Popups.FindPanelWithPanelType(ScreenName.ActionCombinePopupPanel) as ActionCombinePopupPanel;

    protected override RectNode Sheet => bottomPanel;

    public override void OnLoad(object? data)
    {
        base.OnLoad(data);
        addButton.Clicked.Add(Create);
        initAddBtn.Clicked.Add(Create);
        cropClipScrollView.Refreshed += _ => ShowAddButton();
        cropClipScrollView.LoadLatestData();
    }

    internal void ShowMarks() => cropClipScrollView.RefreshActiveCellViews();

    /// <summary>After a new one has been saved.</summary>
    internal void RefreshAddData() => cropClipScrollView.ReloadWhenFree();

    internal void PushSetCropClipPopupPanel(CombinationRow row)
    {
        Opened = row;
        OpenChild(ScreenName.ActionSetCropClipPopupPanel);
    }

    internal void Remove(CombinationRow row)
    {
        cropClipScrollView.dataList.RemoveAll(entry => entry.data == row);
        cropClipScrollView.RefreshInPlaceLoadIfEmpty();
        ShowAddButton();
    }

    void ShowAddButton() => addButton.Object.Active = cropClipScrollView.dataList.Count > 0;

    async Task Create()
    {
        var reply = await HttpManager.Instance.GetCombineCount();
        if (!this || isPopping) return;
        if (!int.TryParse(reply.data, out var count)) Say(LocaleKey.ActionCombinePopupPanel_RequestCropCount_Toast);
        else if (count >= maxCropClipNumber)
            Say(LocaleKey.ActionCombinePopupPanel_CreatCropClips_currentCropNumber_Toast);
        else
        {
            currentCropNumber = count;
            OpenChild(ScreenName.ActionTimelinePopupPanel);
        }
    }
}
