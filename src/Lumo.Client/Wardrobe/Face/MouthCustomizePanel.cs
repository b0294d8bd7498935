namespace Lumo.App.Panel;

public class MouthCustomizePanel() : HeadRegionPanel(42, 41, 43, 44, 45, 46)
{
    public PatternChangeButton lipline;
    public ColorChangeButton liplineColor;

    protected override void BindCells()
    {
        Bind(lipline, "lipline", none: true, ["pid_lipline_texture"]);
        Bind(liplineColor, "lipline_color", alpha: true, "pid_lipline_color");
        new FaceProperty(lipline, liplineColor).CheckIsEmpty();
    }
}
