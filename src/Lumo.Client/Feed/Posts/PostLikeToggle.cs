namespace Lumo;

/// <summary>Gets the state that the user has asked for.</summary>
public delegate void OnLikeOrUnliked(bool liked);

/// <summary>The heart of a post or comment. Taps flip it with a small bounce; nothing is sent.</summary>
public class PostLikeToggle : Button
{
    const float GrowSeconds = 0.4f, SettleSeconds = 0.2f;

    public Image image;

    /// <summary>A ring that opens around the heart.</summary>
    public Image pop;

    public Sprite unlikedSprite, likedSprite;
    public OnLikeOrUnliked? onLikeOrUnliked;

    bool _like, _runningAnimation;
    Task _asked = Task.CompletedTask;

    public void SetLikeState(bool liked)
    {
        _like = liked;
        image.Sprite = liked ? likedSprite : unlikedSprite;
    }

    /// <summary>
    /// Asks the server with each tap. The heart goes back after a moment, and in the end shows what is true; it takes no
    /// taps meanwhile.
    /// </summary>
    /// <param name="ask">Told the wanted state. It takes at once what it needs, since the heart may be reused.</param>
    /// <param name="isLiked">Of what is shown at that time.</param>
    internal void AskFirst(float pause, Func<bool, Task> ask, Func<bool> isLiked)
    {
        onLikeOrUnliked = liked => _asked = Ask(liked);

        async Task Ask(bool liked)
        {
            try
            {
                var answer = ask(liked);
                await Wait.Seconds(pause);
                if (Alive) SetLikeState(isLiked());
                await answer;
            }
            finally
            {
                if (Alive) SetLikeState(isLiked());
            }
        }
    }

    /// <summary>Ends when the owner has its answer.</summary>
    public Task OnClick()
    {
        if (_runningAnimation) return _asked;
        SetLikeState(!_like);
        RunLikeAnimation().Forget();
        onLikeOrUnliked?.Invoke(_like);
        return _asked;
    }

    public async Task RunLikeAnimation()
    {
        if (_runningAnimation) return;
        _runningAnimation = true;
        Grow(image, 0, 1.2f, Ease.OutBounce);
        Grow(pop, 0.6f, 1.4f, Ease.OutCubic);
        pop.Color = pop.Color with { A = 1 };
        pop.FadeTo(0, GrowSeconds).With(Ease.InCubic);
        await Wait.Seconds(GrowSeconds);
        if (!Alive) return;
        image.Node.ScaleTo(Vector3.One, SettleSeconds);
        await Wait.Seconds(SettleSeconds);
        if (!Alive) return;
        SetLikeState(_like);
        _runningAnimation = false;
    }

    protected override void OnCreated()
    {
        Clicked.Clear();
        Clicked.Add(OnClick);
        pop.Color = pop.Color with { A = 0 };
    }

    static void Grow(Image picture, float from, float to, Ease ease)
    {
        picture.Node.LocalScale = new Vector3(from, from, 1);
        picture.Node.ScaleTo(new Vector3(to, to, 1), GrowSeconds).With(ease);
    }
}
