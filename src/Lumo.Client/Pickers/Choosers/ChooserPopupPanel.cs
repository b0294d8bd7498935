using Lumo.App.Panel;

namespace Lumo.App.CreatePanel;

/// <summary>A chooser over the stage, with the buttons that lead on from its kind.</summary>
public abstract class ChooserPopupPanel : SheetPopupPanel
{
    protected ProduceChooser Chooser => field ? field : field = InChildren<ProduceChooser>(inactive: true)!;

    protected override RectNode Sheet => Chooser.bottomPanel;

    protected abstract ProduceOptionType Option { get; }

    /// <summary>What the opener has named; a background when that is nothing known.</summary>
    public static ProduceOptionType KindOf(ProduceAssetPanelData data) =>
        Enum.TryParse(data.currentOption, out ProduceOptionType option) && Enum.IsDefined(option)
            ? option
            : ProduceOptionType.background;

    public override void OnLoad(object? data)
    {
        exitButton = Chooser.exitButton;
        base.OnLoad(data);
        (Chooser.Changing, Chooser.Combined) = (_data.changeCallback, _data.successCallBack);
    }

    public override void OnEnter()
    {
        base.OnEnter();
        Chooser.Open(Option).Forget();
    }
}
