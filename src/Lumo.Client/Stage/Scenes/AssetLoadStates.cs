namespace Lumo.App;

public enum AssetLoadStates { none, loading, success, faild }
