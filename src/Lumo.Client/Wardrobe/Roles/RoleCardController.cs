using Lumo.App.Data;

namespace Lumo.App.Panel;

/// <summary>
/// The account's avatars side by side. One stands in the middle, at its full size; a swipe leads to the next.
/// </summary>
public class RoleCardController : Component, IListSource, IBeginDrag, IEndDrag
{
    const float CardShare = 0.788f, SmallestScale = 0.96f, LongDrag = 200, JumpSeconds = 0.3f, CloseSeconds = 0.4f;

    public RoleCardCell cardTemplate;

    readonly WebTextureLoader _pictures = new(16);
    float _startPosition;
    int _startIndex;

    /// <summary>The card that goes, and how much of its width is left.</summary>
    int? _closing;
    float _closingShare;

    public List<UserBodyParameter> Items { get; } = [];

    public Action<UserBodyParameter>? Use { get; set; }

    public Action<UserBodyParameter>? Delete { get; set; }

    ListScroller Scroller => field ? field : field = Get<ListScroller>()!;

    int Middle => Scroller.IndexAt(Scroller.Position + Scroller.ViewSize / 2);

    /// <summary>Begins with the one that is in use.</summary>
    public void Init(IEnumerable<UserBodyParameter> bodies)
    {
        Items.AddRange(bodies);
        Scroller.Source = this;
        Scroller.Scrolled += _ => ShrinkNeighbours();
        JumpTo(Items.FindLastIndex(IsInUse), 0);
    }

    /// <summary>The card goes, and the next one moves into its place.</summary>
    public async Task Remove(UserBodyParameter body)
    {
        var place = Items.IndexOf(body);
        if (Scroller.CellAt(place).OrNull() is { } card && place < Items.Count - 1)
        {
            card.Node.LocalScale = default;
            (_closing, _closingShare) = (place, 1);
            Tween.To(() => _closingShare, share =>
            {
                _closingShare = share;
                Scroller.ReadSize(place);
            }, 0, CloseSeconds, this);
            await Wait.Seconds(CloseSeconds);
            if (!this) return;
            _closing = null;
            card.Node.LocalScale = Vector3.One;
        }

        var index = Math.Min(Middle, Items.Count - 2);
        Items.Remove(body);
        Scroller.Reload(keepPosition: true);
        JumpTo(index, JumpSeconds);

        // The cards are other ones now, and without a way to go nothing scrolls.
        await Wait.Frame();
        if (this) ShrinkNeighbours();
    }

    public void OnBeginDrag(PointerEvent e) => (_startPosition, _startIndex) = (Scroller.Position, Middle);

    public void OnEndDrag(PointerEvent e)
    {
        var way = Scroller.Position - _startPosition;
        JumpTo(_startIndex + (MathF.Abs(way) > LongDrag ? MathF.Sign(way) : 0), JumpSeconds);
    }

    int IListSource.Count(ListScroller scroller) => Items.Count;

    float IListSource.Size(ListScroller scroller, int index) =>
        UIPanelManager.Instance.panelRoot.Area.Width * CardShare * (index == _closing ? _closingShare : 1);

    ListCell IListSource.Cell(ListScroller scroller, int dataIndex, int cellIndex)
    {
        var card = (RoleCardCell)scroller.Take(cardTemplate);
        (card.Use, card.Delete) = (Use, Delete);
        card.SetData(Items[dataIndex], IsInUse(Items[dataIndex]), _pictures);
        return card;
    }

    protected override void OnDestroyed() => _pictures.CleanCache();

    static bool IsInUse(UserBodyParameter body) => body.id == DataManager.Instance.GetCurrentCharacterBodyId();

    void JumpTo(int index, float seconds) =>
        Scroller.JumpTo(Math.Max(index, 0), 0.5f, 0.5f, withSpacing: false, seconds, Ease.OutQuad);

    void ShrinkNeighbours()
    {
        var (width, middle) = (Scroller.ViewSize, Scroller.Position + Scroller.ViewSize / 2);
        for (var i = Middle - 1; i <= Middle + 1; i++)
        {
            if (Scroller.CellAt(i).OrNull() is not RoleCardCell card) continue;
            var distance = MathF.Abs(Scroller.StartOf(i) + card.Rect.Area.Width / 2 - middle);
            card.SetScale(Math.Clamp(1 - distance / width, SmallestScale, 1));
        }
    }
}
