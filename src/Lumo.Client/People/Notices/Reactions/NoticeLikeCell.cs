using Lumo.App.Panel;

namespace Lumo.App.Notice;

/// <summary>Somebody likes a post, a comment or a reply of the user. The picture of a liked post leads to it.</summary>
public class NoticeLikeCell : PostNoticeCell
{
    const int Post = 1;

    public Button postButton;

    public override void SetData(NoticeCellData row, WebTextureLoader pictures)
    {
        base.SetData(row, pictures);
        postButton.Interactable = row.post.sourceType == Post && !IsGone;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        postButton.Clicked.Add(OpenPost);
    }

    void OpenPost()
    {
        MarkSeen();
        UIPanelManager.Instance.PushPanel(ScreenName.SinglePostDisplayPanel, $"{Notice.sourceId}");
    }
}
