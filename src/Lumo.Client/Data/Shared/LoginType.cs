namespace Lumo.App.Login;

/// <summary>What a figure is chosen for: a new account, or a further avatar.</summary>
public enum LoginType { Register, CreatePlayer }
