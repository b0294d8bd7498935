/*
 * Leafs through a banner and settles on a whole page after a drag or click. Init makes the pages,
 * their dots and a scroll position for each. OnFrame watches the scroll area: a drag suspends
 * movement, its end makes Settle choose a page, and Move eases there and calls SetPageToggle,
 * which sets the dots and plays or pauses the film. _index is the page aimed at, _targetValue its
 * position, and _settling says that Move is still at work.
 */
namespace Lumo.App;

/// <summary>Pictures to leaf through by dragging or by clicks, with a film in front where there is one.</summary>
public class IDrag : Component, IPointerClick
{
    const float ShortestDrag = 0.04f, Close = 0.01f, MoveSpeed = 2;

    public DetailsPicture card;
    public DetailsVideo videoCard;
    public Toggle toggle;

    /// <summary>The row of dots.</summary>
    public Node toggleGroup;

    public ScrollArea bannerViewPort;

    readonly List<float> _listPageValue = [];
    readonly List<Toggle> _dots = [];
    string[] _bannerPictures = [];
    float _startDragHorizontal, _targetValue, _moveTime;
    int _index;
    bool _settling, _dragged;

    public bool CountsTwice => true;

    bool HasFilm => _bannerPictures is [var first, ..] && IsFilm(first);

    WebVideoDisplay Film => field != null ? field : field = Get<WebVideoDisplay>()!;

    public void Init(string[] pages, WebTextureLoader pictures, string? cover)
    {
        // The same pages again change nothing, so the page in view and a running film survive a
        // repeated Init.
        if (pages.Length == 0 || _bannerPictures.SequenceEqual(pages)) return;
        Clear();
        _bannerPictures = pages;
        for (var i = 0; i < pages.Length; i++)
        {
            // Positions run evenly from 0 to 1: five pages get 0, 0.25, 0.5, 0.75 and 1. A single
            // page gets 0, which avoids a division by zero.
            _listPageValue.Add(pages.Length < 2 ? 0 : (float)i / (pages.Length - 1));
            if (IsFilm(pages[i]))
            {
                var film = Copy(videoCard, bannerViewPort.Content);
                film.SetData(pictures, cover);
                Film.SetVideoDisplay(film.displaySurface);
                Film.PlayVideo(pages[i]);
            }
            else
            {
                Copy(card, bannerViewPort.Content).Init(pictures, pages[i]);
            }

            if (pages.Length > 1) _dots.Add(Copy(toggle, toggleGroup));
        }

        SetPageToggle(0);
    }

    public void SetPageToggle(int page)
    {
        _index = page;
        for (var i = 0; i < _dots.Count; i++) _dots[i].IsOn = i == page;
        // HasFilm looks at the first page only, which is why page 0 plays and the others pause.
        if (!HasFilm || Get<VideoPlayer>().OrNull() is not { } player) return;
        if (page == 0 && player.Paused) player.Play();
        else if (page != 0 && player.Playing) player.Pause();
    }

    /// <summary>The next page on the way, or a later one when the finger went past it.</summary>
    public float GetTargetPos(float start, float end)
    {
        // With five pages, a drag from 0 to 0.3 finds 0.5, and one back from 1 to 0.6 finds 0.5 as
        // well. Where no page matches, the first or last is taken.
        var page = start > end
            ? _listPageValue.FindLastIndex(value => value <= end)
            : _listPageValue.FindIndex(value => value >= end);
        _index = page >= 0 ? page : start > end ? 0 : _listPageValue.Count - 1;
        return _targetValue = _listPageValue[_index];
    }

    public bool Invites(Vector2 at) => _listPageValue.Count > 1;

    /// <summary>The next page; after the last one the first.</summary>
    public void OnPointerClick(PointerEvent e)
    {
        if (!Invites(e.Position)) return;
        _index = (_index + 1) % _listPageValue.Count;
        (_targetValue, _settling, _moveTime) = (_listPageValue[_index], true, 0);
    }

    public void UnLoad() => Film.CloseVideo();

    protected override void OnFrame()
    {
        var wasDragged = _dragged;
        _dragged = bannerViewPort.Dragging;
        if (_dragged)
        {
            _settling = false;
            // Leaving here keeps _startDragHorizontal at its value from before the drag, from
            // which Settle tells direction and length.
            return;
        }

        // A quick swipe can begin and end between two frames.
        var moved = wasDragged || bannerViewPort.Normalized.X != _startDragHorizontal;
        if (moved && _listPageValue.Count > 1) Settle();
        if (_settling) Move();
        // Read after Move, so that its own step does not pass for a swipe in the next frame.
        _startDragHorizontal = bannerViewPort.Normalized.X;
    }

    static bool IsFilm(string address) => address.EndsWith("mp4", StringComparison.Ordinal);

    void Settle()
    {
        var end = bannerViewPort.Normalized.X;
        // A shift of less than 0.04 of the range goes back to the page already aimed at.
        if (MathF.Abs(end - _startDragHorizontal) < ShortestDrag) _targetValue = _listPageValue[_index];
        else GetTargetPos(_startDragHorizontal, end);
        (_settling, _moveTime) = (true, 0);
    }

    void Move()
    {
        _moveTime += Clock.Delta;
        // Each step starts from the present position while the share grows with time. After half a
        // second the share is 1, so the page is reached by then.
        var position = Maths.Lerp(bannerViewPort.Normalized.X, _targetValue, MathF.Min(_moveTime * MoveSpeed, 1));
        var isThere = MathF.Abs(position - _targetValue) < Close;
        bannerViewPort.Normalized = new(isThere ? _targetValue : position, 1);
        if (!isThere) return;
        _settling = false;
        SetPageToggle(_index);
    }

    void Clear()
    {
        // Init sets the new pages only after this call, so the field still tells whether there
        // were old ones.
        if (_bannerPictures.Length > 0) Film.CloseVideo();
        _listPageValue.Clear();
        _dots.Clear();
        foreach (var parent in new[] { bannerViewPort.Content, toggleGroup })
            for (var i = parent.Count - 1; i >= 0; i--) DestroyNow(parent.Child(i).Object);
    }
}

/// <summary>One picture of a banner.</summary>
public class DetailsPicture : Component
{
    public RawImageControl rawImage;

    public void Init(WebTextureLoader pictures, string address) => rawImage.Load(pictures, address);
}

/// <summary>The film of a banner, and the picture that stands there until it runs.</summary>
public class DetailsVideo : Component
{
    public RawImageControl rawImage;
    public VideoView displaySurface;

    public void SetData(WebTextureLoader pictures, string? cover) => rawImage.Load(pictures, cover);
}
