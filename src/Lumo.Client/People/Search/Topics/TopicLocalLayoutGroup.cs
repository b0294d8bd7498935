namespace Lumo.App.Topic;

/// <summary>Puts recent texts side by side, in as many lines as are allowed. Those beyond do not show.</summary>
public class TopicLocalLayoutGroup : Component
{
    const float Width = 1080;

    public Edges padding = new(32, 32, 8, 0);
    public float horizontalSpace = 16, verticalSpace = 16;
    public int maxLine = 2;
    public TopicLocalItem template;

    /// <summary>The cell without its chips.</summary>
    public float restHeight = 150;

    readonly List<TopicLocalItem> _chips = [];

    public event Action<string>? Chosen;

    float LineHeight => template.Rect.Area.Height + verticalSpace;

    /// <summary>Of the whole cell.</summary>
    public float GetHeight(VerticalItemData recent)
    {
        var last = Places(recent).Last().Place;
        return restHeight - last.Y + template.Rect.Area.Height + padding.Bottom;
    }

    public void Show(VerticalItemData recent)
    {
        var shown = 0;
        foreach (var (text, place, width) in Places(recent))
        {
            if (shown == _chips.Count) _chips.Add(MakeChip());
            var chip = _chips[shown++];
            chip.Object.Active = true;
            chip.SetText(text, IsTopic(recent));
            chip.Rect.SizeDelta = chip.Rect.SizeDelta with { X = width };
            chip.Rect.AnchoredPosition = place;
        }

        foreach (var spare in _chips.Skip(shown)) spare.Object.Active = false;
    }

    static bool IsTopic(VerticalItemData recent) => recent.gridDataType == DataSymbol.topic;

    IEnumerable<(string Text, Vector2 Place, float Width)> Places(VerticalItemData recent)
    {
        var (place, line) = (new Vector2(padding.Left, -padding.Top), 1);
        foreach (var text in recent.topicMsg.Split('&', StringSplitOptions.RemoveEmptyEntries))
        {
            var width = template.GetWidthByText(text, IsTopic(recent));
            if (place.X + width > Width - padding.Right)
            {
                if (++line > maxLine) yield break;
                place = new(padding.Left, place.Y - LineHeight);
            }

            yield return (text, place, width);
            place.X += width + horizontalSpace;
        }
    }

    TopicLocalItem MakeChip()
    {
        var chip = Copy(template, Node);
        chip.chip.Clicked.Add(() => Chosen?.Invoke(chip.text.Text));
        return chip;
    }
}
