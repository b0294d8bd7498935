namespace Lumo;

static class Fading
{
    /// <summary>Lets something appear or go. On its way out it takes no touch any more.</summary>
    public static void Fade(this Component piece, bool shown, float seconds)
    {
        var group = piece.Get<UiGroup>().OrNull() ?? piece.Add<UiGroup>();
        Tween.KillAll(group);
        if (!piece.Object.Active) group.Alpha = 0;
        piece.Object.Active = true;
        group.BlocksPointers = group.Interactable = shown;
        group.FadeTo(shown ? 1 : 0, seconds).OnDone(() => piece.Object.Active = shown);
    }
}
