namespace Lumo.App.CreatePanel;

/// <summary>
/// The music of a chooser, a list for each category. It applies nothing itself: its owner is told what is tapped and
/// taken.
/// </summary>
public class ProduceMusicBox : CategoryPager
{
    public UIScrollView listTemplate, localListTemplate;

    readonly Dictionary<int, UIScrollView> _scrollers = [];
    int _local;

    /// <summary>Several people shoot together.</summary>
    public bool forMulti { get; private set; }

    public Action<ProduceMusicCell>? callback { get; private set; }

    public Action<ProduceMusicCell>? useCallBack { get; private set; }

    public Action? cancelCallBack { get; private set; }

    /// <param name="tapped">A piece that does not play yet.</param>
    /// <param name="used">The piece shall be the music of the shoot.</param>
    /// <param name="cancelled">There shall be no music.</param>
    public void SetCallback(
        Action<ProduceMusicCell> tapped, Action<ProduceMusicCell> used, Action cancelled, bool forMulti) =>
        (callback, useCallBack, cancelCallBack, this.forMulti) = (tapped, used, cancelled, forMulti);

    /// <param name="categories">Their number. The last one has the files of this device.</param>
    public void SetData(int categories) => _local = categories - 1;

    protected override RectNode MakePage(int index)
    {
        var list = _scrollers[index] = Copy(index == _local ? localListTemplate : listTemplate, Rect);
        list.Get<ProduceMusicSource>()!.DirNameType = index;
        return list.Rect;
    }

    protected override void Fill(int index) => _scrollers[index].LoadLatestData();
}
