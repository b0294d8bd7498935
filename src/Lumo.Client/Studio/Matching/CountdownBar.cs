namespace Lumo;

/// <summary>The time that is left to choose: a bar, and in the end the seconds too.</summary>
sealed class CountdownBar(Image fill, Label seconds)
{
    const float Urgent = 11;

    static readonly Color Calm = new(1, 1, 1, 0.8f), Red = new(1, 75 / 255f, 49 / 255f);

    public void Show(float remaining, float total)
    {
        var isUrgent = remaining < Urgent;
        fill.FillAmount = remaining / total;
        fill.Color = isUrgent ? Red : Calm;
        seconds.Object.Active = isUrgent;
        seconds.Text = $"{(int)remaining}s";
    }
}
