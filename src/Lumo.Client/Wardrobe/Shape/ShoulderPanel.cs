namespace Lumo.App.Panel;

public class ShoulderPanel() : BodyRegionPanel(55, 2, 3, 53, 14, 15);
