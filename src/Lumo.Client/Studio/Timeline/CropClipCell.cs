using Lumo.App.Panel;

namespace Lumo.App.Produce;

/// <summary>A saved combination. Its button has the own avatar do it.</summary>
public class CropClipCell : ListCell
{
    public Label m_txtCropClipName, txtCropClipLength;
    public Button m_btnPlayCropAnimatiom, m_btnSet;
    public Color playing, resting;

    CombinationRow _row;

    public void SetData(CombinationRow row)
    {
        _row = row;
        txtCropClipLength.Text = row.Length;
        RefreshCellView();
    }

    /// <summary>Its name may have changed, and whether it plays.</summary>
    public override void RefreshCellView()
    {
        m_txtCropClipName.Text = _row.Name;
        m_txtCropClipName.Color = SavedCombination.Playing == _row.Id ? playing : resting;
    }

    protected override void OnCreated()
    {
        m_btnPlayCropAnimatiom.Clicked.Add(Play);
        m_btnSet.Clicked.Add(() => InParents<ActionCombinePopupPanel>()!.PushSetCropClipPopupPanel(_row));
    }

    async Task Play()
    {
        var popup = InParents<ActionCombinePopupPanel>()!;
        await SavedCombination.Play(_row);
        if (popup) popup.ShowMarks();
    }
}
