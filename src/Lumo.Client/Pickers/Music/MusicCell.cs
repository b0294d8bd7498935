namespace Lumo.App.CreatePanel;

/// <summary>A piece of music. A tap plays it, and then its button takes it for the shoot.</summary>
public class MusicCell : CreateCommonSmallCell
{
    const float ScrollDelay = 0.05f;

    public Image play_Icon, stop_Icon;
    public UiGroup useIcon, dynamicGroup;
    public Button useButton;

    /// <summary>The title while the piece plays, in place of the one that stands still.</summary>
    public ScrollingLayout scrollingText;

    /// <summary>Follows the moving title, so that it never leaves a gap.</summary>
    public Label again;

    public Label staticText;

    /// <summary>Of the title that stands still, in characters.</summary>
    public int max_Length = 12;

    readonly List<Label> _scrolling = [];

    /// <summary>What plays goes on.</summary>
    protected override bool MayChoose => !IsThere;

    /// <summary>What is heard; in a map, whose music plays elsewhere, what was taken.</summary>
    protected override bool IsThere => ProduceAudioManager.Instance.TempMusic is { Length: > 0 } heard
        ? heard == data.assetName : Picker?.Used == data.displayName;

    IMusicPicker? Picker => InParents<IMusicPicker>();

    bool IsCut => staticText.Text != data.displayName;

    public override void ShowMark()
    {
        base.ShowMark();
        var plays = IsThere;
        play_Icon.Object.Active = !plays;
        stop_Icon.Object.Active = plays;
        staticText.Color = staticText.Color with { A = plays ? 0 : 1 };
        dynamicGroup.Alpha = plays ? 1 : 0;

        // What has been taken already needs no button.
        var offers = plays && Picker?.Used != data.displayName;
        useIcon.Alpha = offers ? 1 : 0;
        useIcon.BlocksPointers = useIcon.Interactable = offers;
        scrollingText.StopScrolling();
        if (plays && IsCut) scrollingText.StartScrollingWait(ScrollDelay);
    }

    protected override void OnCreated()
    {
        scrollingText.AllInChildren(_scrolling, inactive: true);
        useButton.Clicked.Add(() => Picker!.Use(data));
    }

    protected override void OnEnabled()
    {
        if (data != null) ShowMark();
    }

    protected override void OnDisabled() => scrollingText.StopScrolling();

    protected override void ShowAsset(WebTextureLoader pictures)
    {
        ShowIcon(pictures);
        staticText.Text = data.displayName.Shortened(max_Length, "...");
        foreach (var title in _scrolling) title.Text = data.displayName;

        // Only a title that is cut off has a reason to move.
        again.Object.Active = IsCut;
        scrollingText.Init();
    }
}
