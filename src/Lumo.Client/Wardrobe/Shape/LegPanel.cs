namespace Lumo.App.Panel;

public class LegPanel() : BodyRegionPanel(28, 29, 30, 31, 32, 33, 34, 35, 36, 58);
