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

    protected void MarkSeen() => isNewItem.Active = Row.isNew = false;
}
