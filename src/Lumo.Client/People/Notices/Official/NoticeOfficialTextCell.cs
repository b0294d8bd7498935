using Lumo.App.Panel;

namespace Lumo.App;

/// <summary>An official notice. A tap follows its link.</summary>
public class NoticeOfficialTextCell : ListCell, IPointerClick
{
    public Label titleText, timeText;

    /// <summary>Says that there is a link.</summary>
    public SceneObject urlArea;

    protected OfficialData Notice { get; private set; }

    public virtual void SetData(OfficialFeedData row, WebTextureLoader pictures)
    {
        Notice = row.officialData;
        (titleText.Text, timeText.Text) = (Notice.title ?? "", row.time);
        urlArea.Active = Notice.HasLink;
    }

    public virtual void OnPointerClick(PointerEvent e)
    {
        if (Notice.HasLink) LumoURI.OpenURL(Notice.link, UIPanelManager.Instance.currentPanel);
    }
}
