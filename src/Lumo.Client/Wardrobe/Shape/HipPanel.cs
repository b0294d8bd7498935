namespace Lumo.App.Panel;

public class HipPanel() : BodyRegionPanel(24, 25, 26, 27);
