namespace Lumo.Engine;

/// <summary>Sums the curves of the clips that one player shows and writes them to the components below it.</summary>
sealed class CurveMixer
{
    /// <summary>A component may come later, as a head does; it is looked for once in so many frames.</summary>
    const int SearchEvery = 15;

    readonly Dictionary<CurveTarget, Channel> _channels = [];
    readonly Dictionary<int, (Component? Found, long NextSearch)> _owners = [];
    readonly List<Channel> _driven = [];

    public void Add(AnimClip clip, float share, float weight)
    {
        foreach (var curve in clip.Curves)
        {
            if (!_channels.TryGetValue(curve.Target, out var channel))
                _channels[curve.Target] = channel = new Channel();
            if (channel.Curve == null) _driven.Add(channel);
            channel.Curve = curve;
            channel.Sum += weight * curve.Curve.At(share * clip.Length);
            channel.Weight += weight;
        }
    }

    public void Write(Node player)
    {
        for (var i = _driven.Count - 1; i >= 0; i--)
        {
            var channel = _driven[i];
            if (OwnerOf(channel.Curve!.Target, player) is var owner && owner != null) channel.Write(owner);
            if (channel.Weight == 0)
            {
                _driven.RemoveAt(i);
                (channel.Curve, channel.Shown) = (null, null);
            }

            channel.Sum = channel.Weight = 0;
        }
    }

    public void Rebind() => _owners.Clear();

    Component? OwnerOf(CurveTarget target, Node player)
    {
        var (found, nextSearch) = _owners.GetValueOrDefault(target.Owner);
        if (found != null || Clock.Frame < nextSearch) return found;
        found = target.FindOwner(player);
        _owners[target.Owner] = (found, found ? 0 : Clock.Frame + SearchEvery);
        return found;
    }

    sealed class Channel
    {
        public ClipCurve? Curve;
        public float Sum, Weight;
        public EngineObject? Shown;

        public void Write(Component owner)
        {
            var (target, _, returns, assets) = Curve!;
            if (returns) target.Write(owner, Sum);
            else if (Weight == 0) return;
            else if (assets == null) target.Write(owner, Sum / Weight);
            else if (assets[Math.Clamp((int)(Sum / Weight), 0, assets.Length - 1)] is var asset && asset != Shown)
                target.Write(owner, Shown = asset);
        }
    }
}
