namespace Lumo.App.Login;

public enum AnimationStatus { Selected, Default, Blur }

/// <summary>One layer of a figure's card, with a look for each state of the card.</summary>
public class PreviewCardItem : Component
{
    const float MoveSeconds = 0.15f;

    public UiGroup image;
    public CardState defalutState = new(), blurState = new(), selectedState = new();
    [NonSerialized] public Action? finishCallback;

    public void TransitionToState(AnimationStatus status) => SetState(status switch
    {
        AnimationStatus.Selected => selectedState,
        AnimationStatus.Blur => blurState,
        _ => defalutState,
    });

    public void SetState(CardState look)
    {
        Rect.MoveTo(look.pos, MoveSeconds);
        Node.ScaleTo(look.scale, MoveSeconds);
        image.FadeTo(look.alpha, look.alphaTime);
    }

    public void CallBack(float time) => Tween.Call(time, () => finishCallback?.Invoke());

    public class CardState
    {
        public Vector2 pos;
        public Vector3 scale = Vector3.One;
        public float alpha, alphaTime = MoveSeconds;
    }
}
