namespace Lumo.App.Notice;

/// <summary>A notice about a post, with its picture.</summary>
public abstract class PostNoticeCell : NoticeCellView
{
    public Button nameButton;
    public RawImageControl messageThumbnail;

    /// <summary>Stands for the picture of what is gone.</summary>
    public SceneObject deleteBg;

    protected bool IsGone => Notice.deleted == 1;

    public override void SetData(NoticeCellData row, WebTextureLoader pictures)
    {
        base.SetData(row, pictures);
        message.Object.Active = row.text != "";
        deleteBg.Active = IsGone;
        messageThumbnail.Load(pictures, row.post.thumbnail);
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        nameButton.Clicked.Add(OpenProfile);
    }
}
