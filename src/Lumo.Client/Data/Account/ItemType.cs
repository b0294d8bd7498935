namespace Lumo.App.Data;

public enum ItemType { NONE = 0, Currency = 1000, Asset = 2000 }
