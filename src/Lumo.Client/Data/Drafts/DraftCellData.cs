using Lumo.App.Data;

namespace Lumo;

public delegate void DeleteDraftData(DraftData data, bool isOn);

/// <summary>One tile of the draft panel.</summary>
/// <param name="draftData">What it shows.</param>
/// <param name="CallBack">Hears when the user ticks or unticks it.</param>
public sealed record DraftCellData(DraftData draftData, DeleteDraftData CallBack)
{
    public bool isOn;
}
