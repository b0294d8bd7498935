namespace Lumo.App.Panel;

/// <summary>A ready-made look in a list of them.</summary>
public class PresetCell : AssetMetaCell;
