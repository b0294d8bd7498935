using Lumo.App.Data;
using Lumo.Character;

namespace Lumo.App.Produce;

/// <summary>A motion on the timeline, as wide as the part of it that is kept.</summary>
public class ActionCell : Component, ITimelineClip
{
    /// <summary>Of the screen for a second.</summary>
    public const float Unit = 120;

    /// <summary>Seconds that are kept at least.</summary>
    const float Shortest = 0.5f;

    /// <summary>The end of a clip would already be its beginning.</summary>
    const float LastPicture = 0.99f;

    const int Height = 110;

    public Label txtClipName;
    public Button btnClick;

    string _asset = "";
    float _seconds = 1, _motionSeconds = 1;

    public AnimClip? aniClip { get; private set; }

    public int Index { get; set; }

    /// <summary>The part that is kept, in shares of the motion.</summary>
    public (float Low, float High) Kept
    {
        get;
        set
        {
            field = (MathF.Round(value.Low, 4), MathF.Round(value.High, 4));
            Get<LayoutItem>()!.Width = Width;
        }
    } = (0, 1);

    public float ShortestShare => Shortest / _seconds;

    public float Width => (Kept.High - Kept.Low) * FullWidth;

    /// <summary>With all of the motion.</summary>
    public float FullWidth => _seconds * Unit;

    public float Seconds => MathF.Round(Width / Unit, 2);

    /// <summary>Also how it is stored.</summary>
    public ClipData Trimmed => new(Index, _asset, 0, _seconds, Kept.Low, Kept.High)
    {
        m_clipHeight = Height,
        m_cropClipRemainRatio = MathF.Round(Kept.High - Kept.Low, 4),
        m_cropClipRemainTime = Seconds
    };

    /// <summary>A motion of less than a second is repeated until that is over.</summary>
    public void InitData(string title, string asset, AnimClip clip)
    {
        (txtClipName.Text, _asset, aniClip) = (title, asset, clip);
        _motionSeconds = MathF.Round(clip.Length, 2);
        _seconds = Math.Max(_motionSeconds, 1);
        Kept = (0, 1);
    }

    /// <summary>The picture of the motion at a share of the cell's full width.</summary>
    public float PictureAt(float share)
    {
        var at = share * _seconds / _motionSeconds;
        return Math.Min(at < 1 || _motionSeconds == _seconds ? at : at % 1, LastPicture);
    }

    /// <summary>What is left of it from a place on, in units of the screen.</summary>
    public ITimelineClip From(float place)
    {
        var rest = Trimmed;
        rest.m_clipLowCropValue += place / FullWidth;
        rest.m_cropClipRemainTime = (Width - place) / Unit;
        return new Rest(aniClip, rest);
    }

    sealed record Rest(AnimClip? aniClip, ClipData Trimmed) : ITimelineClip;
}
