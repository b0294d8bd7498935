namespace Lumo.App.CreatePanel;

/// <summary>A music box that jumps from one category to the next.</summary>
public class ProduceMusicBoxController : ProduceMusicBox
{
    protected override float SlideSeconds => 0;
}
