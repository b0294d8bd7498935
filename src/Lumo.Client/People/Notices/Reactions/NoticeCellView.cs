/*
 * Shows the text, the date and the person of a notice, with a mark while it is new. Opening the
 * profile, by either way, first goes through MarkSeen.
 */
using Lumo.App.User;

namespace Lumo.App.Notice;

/// <summary>Who did something, what and when.</summary>
public abstract class NoticeCellView : PersonRow
{
    public RawImageControl profileHead;
    public RichLabel message, dateText;
    public SceneObject isNewItem;

    protected NoticeCellData Row { get; private set; }

    protected NoticeData Notice => Row.post;

    protected override RawImageControl Portrait => profileHead;

    public virtual void SetData(NoticeCellData row, WebTextureLoader pictures)
    {
        // Stored first, because Notice and MarkSeen read it.
        Row = row;
        (message.Text, dateText.Text) = (row.text, row.date);
        isNewItem.Active = row.isNew;
        Show(row.trigger, pictures);
    }

    protected override void OpenProfile()
    {
        MarkSeen();
        base.OpenProfile();
    }

    /// <summary>Only the way by the name, or by the whole row, counts for analytics.</summary>
    protected override void OnCreated() => profileButton!.Clicked.Add(() =>
    {
        MarkSeen();
        UserCenterPanel.Open(Person!.id);
    });

    /// <summary>
    /// Clears the row's flag too, else the mark would return when the row is shown again.
    /// </summary>
    protected void MarkSeen() => isNewItem.Active = Row.isNew = false;
}
