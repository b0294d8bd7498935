namespace Lumo.App;

/// <summary>Pictures to leaf through, with a film in front where there is one.</summary>
public class IDrag : Component
{
    const float ShortestDrag = 0.04f, Close = 0.01f, MoveSpeed = 2;

    public DetailsPicture card;
    public DetailsVideo videoCard;
    public Toggle toggle;

    /// <summary>The row of dots.</summary>
    public Node toggleGroup;

    public ScrollArea bannerViewPort;

    readonly List<float> listPageValue = [];
    readonly List<Toggle> _dots = [];
    string[] bannerPictures = [];
    float startDragHorizontal, targetValue, moveTime;
    int index;
    bool _settling, _dragged;

    bool HasFilm => bannerPictures is [var first, ..] && IsFilm(first);

    WebVideoDisplay Film => field != null ? field : field = Get<WebVideoDisplay>()!;

    public void Init(string[] pages, WebTextureLoader pictures, string? cover)
    {
        if (pages.Length == 0 || bannerPictures.SequenceEqual(pages)) return;
        Clear();
        bannerPictures = pages;
        for (var i = 0; i < pages.Length; i++)
        {
            listPageValue.Add(pages.Length < 2 ? 0 : (float)i / (pages.Length - 1));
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
        index = page;
        for (var i = 0; i < _dots.Count; i++) _dots[i].IsOn = i == page;
        if (!HasFilm || Get<VideoPlayer>().OrNull() is not { } player) return;
        if (page == 0 && player.Paused) player.Play();
        else if (page != 0 && player.Playing) player.Pause();
    }

    /// <summary>The next page on the way, or a later one when the finger went past it.</summary>
    public float GetTargetPos(float start, float end)
    {
        var page = start > end
            ? listPageValue.FindLastIndex(value => value <= end)
            : listPageValue.FindIndex(value => value >= end);
        index = page >= 0 ? page : start > end ? 0 : listPageValue.Count - 1;
        return targetValue = listPageValue[index];
    }

    public void UnLoad() => Film.CloseVideo();

    protected override void OnFrame()
    {
        var isDragged = bannerViewPort.Dragging;
        if (isDragged && !_dragged)
        {
            _settling = false;
            startDragHorizontal = bannerViewPort.Normalized.X;
        }

        if (_dragged && !isDragged && listPageValue.Count > 1) Settle();
        _dragged = isDragged;
        if (_settling) Move();
    }

    static bool IsFilm(string address) => address.EndsWith("mp4", StringComparison.Ordinal);

    void Settle()
    {
        var end = bannerViewPort.Normalized.X;
        if (MathF.Abs(end - startDragHorizontal) < ShortestDrag) targetValue = listPageValue[index];
        else GetTargetPos(startDragHorizontal, end);
        (_settling, moveTime) = (true, 0);
    }

    void Move()
    {
        moveTime += Clock.Delta;
        var position = Maths.Lerp(bannerViewPort.Normalized.X, targetValue, MathF.Min(moveTime * MoveSpeed, 1));
        var isThere = MathF.Abs(position - targetValue) < Close;
        bannerViewPort.Normalized = new(isThere ? targetValue : position, 1);
        if (!isThere) return;
        _settling = false;
        SetPageToggle(index);
    }

    void Clear()
    {
        if (bannerPictures.Length > 0) Film.CloseVideo();
        listPageValue.Clear();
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
