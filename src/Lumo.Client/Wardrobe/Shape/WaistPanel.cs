namespace Lumo.App.Panel;

public class WaistPanel() : BodyRegionPanel(18, 19, 20, 21, 22, 23);
