namespace Lumo.App.Panel;

public class EarCustomizePanel() : HeadRegionPanel(47, 48, 49, 50, 51);
