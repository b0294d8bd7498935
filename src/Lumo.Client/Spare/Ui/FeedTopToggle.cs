namespace Lumo.App.UI;

/// <summary>A tab of the feed's header: colour, scale and marker approach their goals frame by frame.</summary>
public class FeedTopToggle : Component
{
    public FeedControlToggle[] controls = [];
    public Toggle toggle;
    public float animationTime = 1f / 6;

    public void OnValueChanged(bool state)
    {
        foreach (var entry in controls)
        {
            if (entry?.onGraphic == null) continue;
            LerpColor(state ? entry.onColor : entry.offColor, entry.onGraphic).Forget();
            var rect = entry.onGraphicRT.OrNull() ?? entry.onGraphic.Rect;
            LerpScale(state ? entry.onScale : entry.offScale, rect, state, entry.offGraphic).Forget();
            if (!state || !entry.targetPosition || !entry.Marker) continue;
            LerpPosition(entry.targetPosition, entry.Marker).Forget();
        }
    }

    public Task LerpColor(Color targetColor, Graphic graphic) =>
        Approach(graphic, share => graphic.Color = Color.Lerp(graphic.Color, targetColor, share));

    public async Task LerpScale(float targetScale, RectNode graphicRT, bool state, Graphic? offGraphic)
    {
        var target = new Vector3(targetScale, targetScale, 1);
        Swap(on: true);
        await Approach(graphicRT, share => graphicRT.LocalScale = Vector3.Lerp(graphicRT.LocalScale, target, share));
        Swap(state);

        void Swap(bool on)
        {
            if (offGraphic && graphicRT) (graphicRT.Object.Active, offGraphic.Object.Active) = (on, !on);
        }
    }

    public Task LerpPosition(Node targetPosition, Node objectPosition) => Approach(objectPosition,
        share => objectPosition.Position = Vector3.Lerp(objectPosition.Position, targetPosition.Position, share));

    protected override void OnStarted()
    {
        if (toggle == null) toggle = Get<Toggle>()!;
        toggle.Changed.Add(OnValueChanged);
    }

    async Task Approach(Component target, Action<float> step)
    {
        for (var share = 0f; share < 1;)
        {
            share += Clock.Delta / animationTime;
            step(Maths.Clamp01(share));
            await Wait.FrameEnd();
            if (!Alive || !target.Alive) return;
        }

        step(1);
    }
}
